import { StyleSheet, View } from 'react-native';
import { noTripsPicture } from '../images/pictures';
import { t } from '../localization/translations';
import { EmptyState } from '../ui/EmptyState';

export function TripListScreen() {
  return (
    <View style={styles.screen}>
      <EmptyState
        center
        image={noTripsPicture}
        imageTint={false}
        headline={t('trips.empty_state.title')}
        description={t('trips.empty_state.description')}
      />
    </View>
  );
}

const styles = StyleSheet.create({ screen: { flex: 1 } });
