// @vitest-environment page
import { act } from 'react';
import { Provider } from 'react-redux';
import { expect, it } from 'vitest';
import { chooseAutoTracking } from '../autotracking/testing/autoTracking';
import { getAutoTrackingState } from '../database/autoTrackingSettings';
import { initRealm } from '../database/userDatabase';
import { applicationStore } from '../launch/applicationStore';
import { type FakeClock, installFakeClock } from '../platform/testing/fakeClock';
import { setPauseAutoTrackingModalVisible } from '../store/controlActions';
import { draw } from '../ui/testing/draw';
import { PauseAutoTrackingSheetContainer } from './PauseAutoTrackingSheetContainer';

let time: FakeClock;

async function openSheet() {
  // A Friday.
  time = installFakeClock('2024-05-17T15:00:00');
  initRealm('anna');
  chooseAutoTracking('motion', 'on');
  const store = applicationStore();
  const page = await draw(
    <Provider store={store}>
      <PauseAutoTrackingSheetContainer />
    </Provider>,
  );
  await act(async () => void store.dispatch(setPauseAutoTrackingModalVisible(true)));
  return { ...page, isOpen: () => store.getState().sheets.openSheet === 'pauseAutoTracking' };
}

it('pauses auto tracking until the next working day', async () => {
  const { press, isOpen } = await openSheet();
  await press('Yes, resume automatically');
  expect(getAutoTrackingState()).toMatchObject({
    autoTrackingState: 'paused',
    autoTrackingPausedUntil: new Date('2024-05-20T08:00:00'),
  });
  expect(isOpen()).toBe(false);
});

it('does not pause auto tracking if the offered end of the pause has already passed', async () => {
  const { press, isOpen } = await openSheet();
  await time.advance(3 * 24 * 3_600_000);
  await press('Yes, resume automatically');
  expect(getAutoTrackingState().autoTrackingState).toBe('on');
  expect(isOpen()).toBe(true);
  await press('No, keep turned off');
  expect([getAutoTrackingState().autoTrackingState, isOpen()]).toEqual(['off', false]);
});
