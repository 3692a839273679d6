import { createStackNavigator } from '@react-navigation/stack';
import { useMemo } from 'react';
import { t } from '../localization/translations';
import { RouteNames } from '../shell/routeNames';
import { Header, HeaderEmptySpaceView } from '../ui/Header';
import { HomeScreen } from './HomeScreen';

const emptySpace = () => <HeaderEmptySpaceView />;

export function HomeNavigator() {
  const Stack = useMemo(() => createStackNavigator(), []);
  return (
    <Stack.Navigator screenOptions={{ animation: 'none' }}>
      <Stack.Screen
        name={RouteNames.Home}
        component={HomeScreen}
        options={{ header: () => <Header title={t('tabs.inbox')} left={emptySpace} right={emptySpace} /> }}
      />
    </Stack.Navigator>
  );
}
