import { createBottomTabNavigator } from '@react-navigation/bottom-tabs';
import { useMemo } from 'react';
import { HomeNavigator } from '../home/HomeNavigator';
import { t } from '../localization/translations';
import { RouteNames } from '../navigation/routeNames';
import { LazyScreen, type LoadScreen } from '../ui/LazyScreen';
import { createReportScreenOptions } from '../ui/screenOptions';
import { AppSheets } from './AppSheets';
import type { ScreenProps } from './rootScreens';
import { TabBarContainer } from './TabBar';

const loadTripList: LoadScreen = async () => (await import('../tripList/TripListNavigator')).TripListNavigator;
const loadReport: LoadScreen = async () => (await import('../reports/ReportScreen')).ReportContainer;
const loadSettings: LoadScreen = async () => (await import('../settings/SettingsNavigator')).SettingsNavigator;

/** Each tab keeps its screens while another one is shown. Sheets that only a signed-in person needs stand above them. */
export function TabNavigator() {
  const Tab = useMemo(() => createBottomTabNavigator(), []);
  return (
    <>
      <Tab.Navigator
        initialRouteName={RouteNames.HomeNavigator}
        screenOptions={{ headerShown: false }}
        tabBar={(props) => <TabBarContainer {...props} />}
      >
        <Tab.Screen name={RouteNames.HomeNavigator} component={HomeNavigator} />
        <Tab.Screen name={RouteNames.TripListNavigator}>{() => <LazyScreen load={loadTripList} />}</Tab.Screen>
        <Tab.Screen
          name={RouteNames.Report}
          initialParams={{ title: t('tabs.report') }}
          options={({ route }) => createReportScreenOptions(route as ScreenProps['route'])}
        >
          {(props) => <LazyScreen load={loadReport} {...props} />}
        </Tab.Screen>
        <Tab.Screen name={RouteNames.SettingsNavigator}>{() => <LazyScreen load={loadSettings} />}</Tab.Screen>
      </Tab.Navigator>
      <AppSheets />
    </>
  );
}
