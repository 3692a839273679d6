// @vitest-environment jsdom

import { act } from 'react';
import { expect, it, vi } from 'vitest';
import { AppMessageDAO, initRealm } from '../database/userDatabase';
import * as navigation from '../navigation/navigation';
import { installFakeClock } from '../platform/testing/fakeClock';
import { draw } from '../ui/testing/draw';
import { AppMessagePopup } from './AppMessagePopup';

it('shows one message at a time, the newest first, and the next when the person comes back to a tab', async () => {
  const clock = installFakeClock('2024-05-17T15:00:00Z');
  initRealm('anna');
  const message = (id: string, day: number) => ({
    ...{ id, component: 'popup', title: `Message ${id}` },
    createdAt: new Date(Date.UTC(2024, 4, day)),
  });
  AppMessageDAO().updateAll([message('old', 1), message('new', 2)]);
  const wait = () => act(() => clock.advance(1000));
  const isShown = (id: string) => page.textContent?.includes(`Message ${id}`);

  const getPlace = vi.spyOn(navigation, 'getCurrentRouteName').mockReturnValue('Tracking');
  const { page, press, update } = await draw(<AppMessagePopup routeName="Tracking" />);
  const goTo = (place: string) => {
    getPlace.mockReturnValue(place);
    return update(<AppMessagePopup routeName={place} />);
  };
  expect(isShown('new')).toBe(false);
  await goTo('Home');
  await wait();
  expect([isShown('new'), isShown('old')]).toEqual([true, false]);
  await press('Close');
  await wait();
  expect([isShown('new'), isShown('old')]).toEqual([false, false]);
  await goTo('Tracking');
  await goTo('TripList');
  await wait();
  expect(isShown('old')).toBe(true);
  expect(AppMessageDAO().get('new')?.toJSON()).toMatchObject({
    shownAt: expect.any(Date),
    dismissedAt: expect.any(Date),
  });
  expect(AppMessageDAO().get('old')?.toJSON()).toMatchObject({ shownAt: expect.any(Date), dismissedAt: null });
});
