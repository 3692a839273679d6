import { beforeEach, expect, it, vi } from 'vitest';
import { initRealm, VehicleDAO } from '../database/userDatabase';
import { keyValueStorage } from '../foundation/keyValueStorage';
import { alerts } from '../platform/alerts';
import type { AlertButton } from '../platform/alerts.types';
import { replaceService } from '../platform/service';
import type { StoreState } from '../store/rootReducer';
import { startTracking } from './plusMenuActions';

beforeEach(async () => {
  await keyValueStorage.initialize();
  initRealm('ann');
});

it.each<[string, odometerUsage: string, answer: number | undefined, event: string]>([
  ['starts a trip', 'none', undefined, 'INITIATE_TRACKING'],
  ['starts a trip without the odometer reading that is due', 'monthly', 0, 'INITIATE_TRACKING'],
  ['chooses to enter the odometer reading first', 'monthly', 1, 'INITIATE_ODOMETER_READING_BEFORE_TRACKING'],
])('closes the menu only when the user %s', (_, odometerUsage, answer, event) => {
  VehicleDAO().update({ id: 'car', name: 'Car', countryId: 'DK', vehicleTypeId: 1, odometerUsage });
  let buttons: AlertButton[] = [];
  replaceService(alerts, {
    show: (_title, _message, shown = []) => {
      buttons = shown;
    },
  });
  const [dispatch, closeMenu] = [vi.fn(), vi.fn()];
  startTracking(closeMenu)(dispatch, () => ({ selection: { currentVehicleId: 'car' } }) as StoreState, undefined);
  expect(closeMenu).toHaveBeenCalledTimes(answer === undefined ? 1 : 0);
  buttons[answer ?? 0]?.onPress?.();
  expect(closeMenu).toHaveBeenCalledOnce();
  expect(dispatch).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ event }));
});
