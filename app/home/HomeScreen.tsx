import { StyleSheet, View } from 'react-native';
import { isAutoTrackingEnabled } from '../autotracking/trackingSettings';
import { donePicture, motionPicture } from '../images/pictures';
import { t } from '../localization/translations';
import { EmptyState } from '../ui/EmptyState';

/** The inbox, in which new trips wait for a review. */
export function HomeScreen() {
  const isReady = isAutoTrackingEnabled();
  const texts = isReady ? 'ready' : 'tracking_off';
  return (
    <View style={styles.screen}>
      <EmptyState
        center
        image={isReady ? donePicture : motionPicture}
        imageTint={false}
        headline={t(`trips.home_tab.empty_states.card.${texts}.heading`)}
        description={t(`trips.home_tab.empty_states.card.${texts}.body`)}
      />
    </View>
  );
}

const styles = StyleSheet.create({ screen: { flex: 1 } });
