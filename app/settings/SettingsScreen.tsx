import { ScrollView, StyleSheet } from 'react-native';
import { useSelector } from 'react-redux';
import { getVersionName } from '../foundation/buildInfo';
import { t } from '../localization/translations';
import { navigateReset } from '../shell/navigation';
import { RouteNames } from '../shell/routeNames';
import type { StoreState } from '../store/rootReducer';
import { Headline } from '../ui/Headline';
import { LinkButton } from '../ui/LinkButton';
import { Spacing } from '../ui/sizes';
import { Text } from '../ui/Text';

export function SettingsContainer() {
  const user = useSelector(({ auth }: StoreState) => auth.user);
  return (
    <ScrollView contentContainerStyle={styles.screen}>
      {user?.name && <Headline size={5} text={user.name} align="center" />}
      <Text type="onSecondary" align="center" text={user?.email} />
      <LinkButton text={t('settings.logout')} onPress={() => navigateReset(RouteNames.Logout)} />
      <Text type="onSecondary" size="caption" align="center" text={`v. ${getVersionName()}`} />
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  screen: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: Spacing.s04, padding: Spacing.s05 },
});
