import { createStackNavigator } from '@react-navigation/stack';
import { type ComponentType, useMemo } from 'react';
import { t } from '../localization/translations';
import { RouteNames } from '../navigation/routeNames';
import type { ScreenProps } from '../shell/rootScreens';
import { TrackingHealthConfigurationContainer } from '../trackingHealth/TrackingHealthConfigurationContainer';
import {
  createDefaultScreenOptions,
  createDefaultWebviewScreenOptions,
  createLocationScreenOptions,
  createSettingsScreenOptions,
  createTrackingHealthConfigurationScreenOptions,
} from '../ui/screenOptions';
import { DynamicWebView } from '../webPages/DynamicWebView';
import { AccountDetailsContainer } from './AccountDetails';
import { AutoTrackingContainer } from './autoTracking/AutoTracking';
import { EditLocationContainer } from './locations/EditLocationContainer';
import { SettingsContainer } from './SettingsScreen';
import { SERVER_PAGES } from './serverPages';

export function SettingsNavigator() {
  const Stack = useMemo(() => createStackNavigator(), []);
  return (
    <Stack.Navigator screenOptions={{ animation: 'none' }}>
      <Stack.Screen name={RouteNames.Settings} component={SettingsContainer} options={createSettingsScreenOptions()} />
      <Stack.Screen
        name={RouteNames.SettingsAutoTracking}
        component={AutoTrackingContainer}
        options={({ navigation }) =>
          createDefaultScreenOptions(t('settings.auto_tracking.title'), () => navigation.goBack())
        }
      />
      <Stack.Screen
        name={RouteNames.SettingsTrackingHealthConfiguration}
        component={TrackingHealthConfigurationContainer}
        options={(props) => createTrackingHealthConfigurationScreenOptions(props as ScreenProps as never)}
      />
      {[RouteNames.SettingsLocationEdit, RouteNames.SettingsLocationCreate].map((name) => (
        <Stack.Screen
          key={name}
          name={name}
          component={EditLocationContainer as ComponentType}
          options={(props) => createLocationScreenOptions(props as ScreenProps)}
        />
      ))}
      {SERVER_PAGES.map(({ name, page }) => (
        <Stack.Screen
          key={name}
          name={name}
          options={(props) => createDefaultWebviewScreenOptions(props as ScreenProps)}
        >
          {({ navigation }) => <DynamicWebView page={page} navigation={navigation} />}
        </Stack.Screen>
      ))}
      <Stack.Screen
        name={RouteNames.SettingsAccount}
        component={AccountDetailsContainer}
        options={({ navigation }) =>
          createDefaultScreenOptions(t('settings.account.your_account'), () => navigation.goBack())
        }
      />
    </Stack.Navigator>
  );
}
