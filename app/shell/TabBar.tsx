import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { getAppMessagesByNewest } from '../home/appMessages';
import { Icon } from '../images/icons';
import { type TranslationKey, t } from '../localization/translations';
import type { StoreState } from '../store/rootReducer';
import { Color } from '../ui/colors';
import { TabBarHeight } from '../ui/sizes';
import { useDataList } from '../ui/useDataList';
import { useInsets } from '../ui/useInsets';
import { setBadgeCount } from './localNotifications';
import { EMPTY, type RouteName, RouteNames } from './routeNames';
import { TabItem } from './TabItem';
import { getCurrentTabName, getTabNames, tabSelect } from './tabs';

interface TabRoute {
  name: string;
}

/** What the tab navigator hands over; the copy within the plus menu has none of it. */
interface TabBarContainerProps {
  state?: { index: number; routes: readonly TabRoute[] };
  dummy?: boolean;
}

interface TabBarProps {
  currentTab: string;
  items: readonly TabRoute[];
  dummy?: boolean;
  unreviewedTripsCount?: number;
}

const TABS: Partial<Record<string, { icon: string; label: TranslationKey }>> = {
  [RouteNames.HomeNavigator]: { icon: Icon.inbox, label: 'tabs.inbox' },
  [RouteNames.TripListNavigator]: { icon: Icon.route, label: 'tabs.trip_list_all' },
  [RouteNames.Report]: { icon: Icon.document, label: 'tabs.report' },
  [RouteNames.SettingsNavigator]: { icon: Icon.settings, label: 'tabs.settings' },
};

/** Where the plus button stands. */
const EMPTY_SLOT = 2;

export function TabBarContainer({ state, dummy }: TabBarContainerProps) {
  const unreviewedTripsCount = useSelector(({ control }: StoreState) => control.unreviewedTripsCount);
  const currentTab = state ? state.routes[state.index]?.name : getCurrentTabName();
  return (
    <TabBar
      currentTab={currentTab ?? RouteNames.HomeNavigator}
      items={state?.routes ?? getTabNames()}
      dummy={dummy}
      unreviewedTripsCount={unreviewedTripsCount}
    />
  );
}

export function TabBar({ currentTab, items, dummy, unreviewedTripsCount }: TabBarProps) {
  const { bottom } = useInsets();
  const [alertMessages] = useState(() => getAppMessagesByNewest('alert'));
  const { data: alerts } = useDataList(alertMessages);

  useEffect(() => {
    if (unreviewedTripsCount !== undefined) {
      setBadgeCount(unreviewedTripsCount);
    }
  }, [unreviewedTripsCount]);

  return (
    <View
      role="tablist"
      style={[
        styles.bar,
        { height: TabBarHeight + bottom, paddingBottom: bottom },
        dummy && [styles.dummy, { bottom: -50 - bottom }],
      ]}
    >
      {items.toSpliced(EMPTY_SLOT, 0, { name: EMPTY }).map(({ name }) => {
        const tab = TABS[name];
        return tab ? (
          <TabItem
            key={name}
            tab={name}
            icon={tab.icon}
            text={t(tab.label)}
            selected={name === currentTab}
            countBadgeValue={name === RouteNames.HomeNavigator ? unreviewedTripsCount : undefined}
            showAlertBadge={name === RouteNames.SettingsNavigator && alerts.length > 0}
            changeTab={() => !dummy && tabSelect(name as RouteName)}
          />
        ) : (
          <View key={name} style={styles.empty} />
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    borderTopWidth: 1,
    borderTopColor: Color.borderNeutral,
    backgroundColor: Color.backgroundElevated,
  },
  dummy: { position: 'absolute', left: 0, right: 0, zIndex: 1 },
  empty: { flex: 1 },
});
