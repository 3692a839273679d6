import { StyleSheet, View } from 'react-native';
import { t } from '../localization/translations';
import { showAutoTrackingSettings } from '../navigation/settingsNavigation';
import { logButtonPressedEvent } from '../telemetry/analytics';
import { Header } from '../ui/Header';
import { LinkButton } from '../ui/LinkButton';
import { Spacing } from '../ui/sizes';
import { AutoTrackingSwitchContainer } from './HomeAutoTrackingSwitch';

/** Has the switch for auto tracking in place of a title, because the tab already names the screen. */
export function HomeHeader() {
  const openSettings = () => {
    logButtonPressedEvent('configure', 'auto-tracking');
    showAutoTrackingSettings();
  };
  return (
    <Header
      titleComponent={null}
      left={() => (
        <View style={styles.left}>
          <AutoTrackingSwitchContainer />
        </View>
      )}
      right={() => (
        <LinkButton
          size="body"
          text={t('trips.home_tab.auto_tracking_settings_link')}
          // The switch and this link have to fit on one line.
          maxFontSizeMultiplier={1.3}
          onPress={openSettings}
          marginStyle={styles.right}
        />
      )}
    />
  );
}

const styles = StyleSheet.create({
  left: { flexDirection: 'row', flexShrink: 1, marginLeft: Spacing.s05 },
  right: { marginRight: Spacing.s05 },
});
