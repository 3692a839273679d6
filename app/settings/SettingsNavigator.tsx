import { createStackNavigator } from '@react-navigation/stack';
import { useMemo } from 'react';
import { RouteNames } from '../shell/routeNames';
import { createSettingsScreenOptions } from '../ui/screenOptions';
import { SettingsContainer } from './SettingsScreen';

export function SettingsNavigator() {
  const Stack = useMemo(() => createStackNavigator(), []);
  return (
    <Stack.Navigator screenOptions={{ animation: 'none' }}>
      <Stack.Screen name={RouteNames.Settings} component={SettingsContainer} options={createSettingsScreenOptions()} />
    </Stack.Navigator>
  );
}
