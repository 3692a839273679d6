import { createStackNavigator } from '@react-navigation/stack';
import { useMemo } from 'react';
import { t } from '../localization/translations';
import { RouteNames } from '../navigation/routeNames';
import { Header, HeaderEmptySpaceView } from '../ui/Header';
import { TripListScreen } from './TripListScreen';

const emptySpace = () => <HeaderEmptySpaceView />;

export function TripListNavigator() {
  const Stack = useMemo(() => createStackNavigator(), []);
  return (
    <Stack.Navigator screenOptions={{ animation: 'none' }}>
      <Stack.Screen
        name={RouteNames.TripList}
        component={TripListScreen}
        options={{ header: () => <Header title={t('tabs.trip_list_all')} left={emptySpace} right={emptySpace} /> }}
      />
    </Stack.Navigator>
  );
}
