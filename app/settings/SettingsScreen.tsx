import { Fragment, useEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { AppMessageAlert } from '../home/AppMessageAlert';
import { Icon } from '../images/icons';
import { DateFormat, getDateFormatted } from '../localization/dateFormats';
import { t } from '../localization/translations';
import { navigateReset } from '../navigation/navigation';
import { hardwareBackActionTypes, RouteNames } from '../navigation/routeNames';
import { TabBarEvents } from '../navigation/tabBarEvents';
import { navigateToHomeTab } from '../navigation/tabs';
import { LegalText } from '../onboarding/signup/LegalText';
import { getVersionNameWithRevisionInfo } from '../platform/buildInfo';
import type { StoreState } from '../store/rootReducer';
import { logLinkPressedEvent } from '../telemetry/analytics';
import type { ScrollHandle } from '../ui/AutoEnableScrollView';
import { showCancelOrOkAlert } from '../ui/alerts';
import { Color } from '../ui/colors';
import { HandleHardwareButton } from '../ui/HandleHardwareButton';
import { LinkButton } from '../ui/LinkButton';
import { ListItem } from '../ui/ListItem';
import { Loader } from '../ui/Loader';
import { SectionView } from '../ui/SectionView';
import { Spacing } from '../ui/sizes';
import { Text } from '../ui/Text';
import { useSingleRun } from '../ui/useSingleRun';
import { syncByHand } from './manualSync';
import { getSettingsSections } from './settingsRows';

export function SettingsContainer() {
  const page = useRef<ScrollHandle>(null);
  useEffect(() => {
    const scrollToTop = () => page.current?.scrollToTop();
    TabBarEvents.addSettingsTabRefreshListener(scrollToTop);
    return () => TabBarEvents.removeSettingsTabRefreshListener(scrollToTop);
  }, []);
  return (
    <>
      <HandleHardwareButton type={hardwareBackActionTypes.HARDWARE_BACK_CALLBACK} callback={navigateToHomeTab} />
      <SectionView ref={page}>
        <AppMessageAlert />
        {getSettingsSections().map(({ title, rows }) => (
          <SectionView.Section key={title} title={t(title)}>
            {rows.map(({ text, icon, open, testID }, index) => (
              <Fragment key={testID}>
                {index > 0 && <SectionView.Divider />}
                <ListItem
                  text={t(text)}
                  iconLeft={icon}
                  iconTintColor={Color.interactivePrimary}
                  iconRight={Icon.chevronRight}
                  onPress={open}
                  testID={testID}
                />
              </Fragment>
            ))}
          </SectionView.Section>
        ))}
        <Account />
      </SectionView>
    </>
  );
}

/** What concerns the person and the app as a whole. */
function Account() {
  const user = useSelector(({ auth }: StoreState) => auth.user);
  const isConnected = useSelector(({ network }: StoreState) => network.isConnected);
  const { run: sync, isRunning: isSyncing } = useSingleRun(async () => {
    await syncByHand(isConnected);
    logLinkPressedEvent('sync', 'settings');
  });
  const logOut = () => {
    showCancelOrOkAlert(
      t('settings.logoutWarning.title'),
      t('settings.logoutWarning.text', { email: user?.email ?? '' }),
      () => navigateReset(RouteNames.Logout),
    );
    logLinkPressedEvent('logout', 'settings');
  };
  return (
    <View style={styles.account}>
      <LinkButton size="body" text={t('settings.logout')} onPress={logOut} />
      {user?.lastSyncTime && (
        <View>
          <LinkButton
            style={[styles.quiet, isSyncing && styles.covered]}
            size="caption"
            textAlign="center"
            text={`${t('settings.latest_sync')}:\n${getDateFormatted(user.lastSyncTime, DateFormat.ShortReadableDateAndTime)}`}
            onPress={sync}
          />
          {isSyncing && <Loader size="small" style={StyleSheet.absoluteFill} />}
        </View>
      )}
      <LegalText
        size="caption"
        align="center"
        context="settings"
        linkNames={{ terms: 'terms_of_service', privacy: 'privacy_policy' }}
      />
      <Text type="onSecondary" size="caption" align="center" text={`v. ${getVersionNameWithRevisionInfo()}`} />
    </View>
  );
}

const styles = StyleSheet.create({
  /** Keeps its place. */
  covered: { opacity: 0 },
  quiet: { color: Color.contentSecondary },
  account: { alignItems: 'center', gap: Spacing.s06, paddingVertical: Spacing.s06 },
});
