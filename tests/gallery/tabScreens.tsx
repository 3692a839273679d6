import type { ReactElement } from 'react';
import { View } from 'react-native';
import { AutoTrackingSwitch } from '../../app/home/HomeAutoTrackingSwitch';
import { PauseAutoTrackingSheet } from '../../app/home/PauseAutoTrackingSheet';
import { RouteNames } from '../../app/navigation/routeNames';

import { SettingsContainer } from '../../app/settings/SettingsScreen';
import { TabBar } from '../../app/shell/TabBar';
import { TrackingHealthIndicator } from '../../app/trackingHealth/TrackingHealthIndicator';
import { NoTripsEmptyState } from '../../app/tripList/NoTripsEmptyState';
import { Spacing } from '../../app/ui/sizes';
import { NoInternetConnectionInWebView } from '../../app/webPages/ServerPage';

const ignore = () => {};
const TABS = [RouteNames.HomeNavigator, RouteNames.TripListNavigator, RouteNames.Report, RouteNames.SettingsNavigator];

const inTab = (currentTab: string, screen: ReactElement) => (
  <View style={{ flex: 1 }}>
    <View style={{ flex: 1 }}>{screen}</View>
    <TabBar currentTab={currentTab} items={TABS.map((name) => ({ name }))} inboxCount={120} />
  </View>
);

export const tabScreens = {
  'trips-empty': inTab(
    RouteNames.TripListNavigator,
    <NoTripsEmptyState hasFilterOptionsApplied={false} hasArchivedTrips={false} onPress={() => {}} />,
  ),
  'report-offline': inTab(RouteNames.Report, <NoInternetConnectionInWebView onTryAgain={() => {}} />),
  settings: inTab(RouteNames.SettingsNavigator, <SettingsContainer />),
  'pause-sheet': (
    <PauseAutoTrackingSheet
      visible
      initialDate={new Date(2024, 4, 20, 8)}
      onPauseAutoTracking={ignore}
      onKeepAutoTrackingOff={ignore}
      onDismiss={ignore}
    />
  ),
  'auto-tracking-parts': (
    <View style={{ gap: Spacing.s05, padding: Spacing.s05 }}>
      <AutoTrackingSwitch state="on" overrideWithOff={false} onPress={ignore} />
      <AutoTrackingSwitch state="off" overrideWithOff={false} onPress={ignore} />
      <AutoTrackingSwitch
        state="paused"
        pausedUntil={new Date(Date.now() + 3 * 86_400_000)}
        overrideWithOff={false}
        onPress={ignore}
      />
      <TrackingHealthIndicator problemCount={1} compactMode onPress={ignore} />
      <TrackingHealthIndicator problemCount={3} onPress={ignore} />
    </View>
  ),
};
