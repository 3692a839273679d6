import { StyleSheet, View } from 'react-native';
import { Icon } from '../../images/icons';
import { t } from '../../localization/translations';
import { navigate } from '../../navigation/navigation';
import { RouteNames } from '../../navigation/routeNames';
import { useNotificationPermission } from '../../permissions/useNotificationPermission';
import { Color } from '../../ui/colors';
import { ListItem } from '../../ui/ListItem';
import { SectionView } from '../../ui/SectionView';
import { Switch } from '../../ui/Switch';
import { Spacing } from '../../ui/sizes';
import { Text } from '../../ui/Text';

/** Lets the user choose whether the app may show notifications, and which ones. */
export function NotificationsContainer() {
  const { hasPermission, onToggle } = useNotificationPermission();
  const name = t('settings.notifications.allow_switch');
  return (
    <SectionView>
      <View style={styles.top} />
      <SectionView.Section>
        <View style={styles.row}>
          <Text text={name} style={styles.name} />
          <Switch size="large" label={name} value={hasPermission} onValueChange={onToggle} />
        </View>
      </SectionView.Section>
      <SectionView.Section title={t('settings.notifications.settings_headline')}>
        <ListItem
          text={t('attributes.vehicle.odometer_usage')}
          iconRight={Icon.chevronRight}
          onPress={() => navigate(RouteNames.SettingsNotificationWebSettings)}
        />
      </SectionView.Section>
    </SectionView>
  );
}

const styles = StyleSheet.create({
  top: { height: Spacing.s05 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.s04,
    padding: Spacing.s05,
    backgroundColor: Color.backgroundElevated,
  },
  name: { flex: 1 },
});
