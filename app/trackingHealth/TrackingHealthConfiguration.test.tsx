// @vitest-environment page
import { NavigationContext } from '@react-navigation/native';
import { expect, it } from 'vitest';
import { chooseAutoTracking } from '../autotracking/testing/autoTracking';
import { AutoTrackingState } from '../database/schemas/appInstallation';
import { initRealm } from '../database/userDatabase';
import { permissions } from '../platform/permissions';
import { replaceService } from '../platform/service';
import { draw } from '../ui/testing/draw';
import { TrackingHealthConfigurationContainer } from './TrackingHealthConfigurationContainer';

it.each<[state: AutoTrackingState, isSetup: boolean, headline: string, isAwaited?: boolean]>([
  [AutoTrackingState.ON, false, 'Everything is up and running'],
  [AutoTrackingState.ON, false, 'Almost ready', true],
  [AutoTrackingState.OFF, false, 'Auto-tracking is off'],
  [AutoTrackingState.PAUSED, false, 'Auto-tracking is paused'],
  [AutoTrackingState.OFF, true, 'Everything is up and running'],
])(
  'with auto tracking %s (in the setup: %s), shows "%s" if the phone has no problem',
  async (state, isSetup, headline, isAwaited = false) => {
    replaceService(permissions, { isLocationAwaited: () => isAwaited });
    globalThis.jorvelaSettings = { os: 'ios', osVersion: '17.2', languageTag: 'en' };
    initRealm('anna');
    chooseAutoTracking('motion', state);
    const navigation = { isFocused: () => true, addListener: () => () => {} };
    const { page } = await draw(
      <NavigationContext.Provider value={navigation as never}>
        <TrackingHealthConfigurationContainer isSetup={isSetup} />
      </NavigationContext.Provider>,
    );
    await expect.poll(() => page.textContent).toContain(headline);
  },
);
