import { beforeEach, expect, it, vi } from 'vitest';
import { VehicleDAO } from '../../app/database/userDatabase';
import { createVehicle, updateVehicle } from '../../app/edits/vehicleEdits';
import {
  getDefaultVehicleTypeEntity,
  getVehicleTypeData,
  getVehicleTypesFromCountry,
} from '../../app/edits/vehicleTypes';
import { signup } from '../../app/store/authActions';
import { trySyncWhenIdle } from '../../app/sync/syncUtils';
import { runTestServer } from '../../server/testing/testServer';
import { AppPhone } from './testing/appPhone';

const server = runTestServer();

beforeEach(async () => {
  const store = await new AppPhone(server).start();
  store.dispatch(signup('Ann', undefined, 'ann@example.com'));
  await vi.waitFor(() => expect(store.getState().auth.userJustSignedUp).toBe(true), { timeout: 10_000 });
});

it('the next sync brings vehicles that were created and changed on the server', async () => {
  const types = (await getVehicleTypeData()) ?? [];
  const car = getDefaultVehicleTypeEntity(types);
  expect(car?.id).toBe(1);
  const id = await createVehicle('Volvo', undefined, 'DK', car?.id ?? 0, 'monthly');
  const bicycle = types.find((type) => type !== car);
  expect((await updateVehicle(`${id}`, 'Christiania', bicycle?.id)).error).toBeUndefined();
  await trySyncWhenIdle();
  expect(VehicleDAO().get(id)).toMatchObject({ name: 'Christiania', vehicleTypeId: bicycle?.id, countryId: 'DK' });

  server.faults.push({ path: '/jv-services', status: 503 });
  expect(await getVehicleTypesFromCountry('DK')).toBeUndefined();
  await expect(createVehicle('Saab', undefined, 'DK', 1, 'none')).rejects.toEqual(expect.any(String));
  server.faults.splice(0);
  expect((await getVehicleTypesFromCountry('DK'))?.[0]).toEqual(car);
  expect(await getVehicleTypesFromCountry('XX')).toBeUndefined();
});

it("a vehicle is created only once, even if the server's answer gets lost", async () => {
  const create = () => createVehicle('Volvo', undefined, 'DK', 1, 'none');
  server.faults.push({ path: '/jv-services', loseAnswer: true });
  await expect(create()).rejects.toEqual(expect.any(String));
  server.faults.splice(0);
  const id = await create();
  await trySyncWhenIdle();
  const count = () => VehicleDAO().getAll('name == $0', 'Volvo').length;
  expect([VehicleDAO().get(id)?.name, count()]).toEqual(['Volvo', 1]);

  // The user can still create another vehicle with the same name.
  await create();
  await trySyncWhenIdle();
  expect(count()).toBe(2);
});
