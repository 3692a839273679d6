import {
  devicesChanged,
  devicesReturned,
  getTrackingChoice,
  vehicleArchived,
} from '../autotracking/autoTrackingSwitch';
import { VEHICLE_SCHEMA_NAME } from '../database/schemas/schemaNames';
import { getUser } from '../database/user';
import { VehicleDAO } from '../database/userDatabase';
import { removeDeviceFromVehicle, returnDevicesToVehicle } from '../domain/beaconDevices';
import { now } from '../foundation/clock';
import { logError, warn } from '../foundation/log';
import { processState } from '../platform/processState';
import { createUuid } from '../platform/uuid';
import { GraphqlClient, type GraphqlResponse } from '../requests/graphqlClient';
import type { Thunk } from '../store/dispatch';
import { updateMonthAndVehicle } from '../store/periodActions';
import { trySync } from '../sync/syncUtils';
import { logCRUDEvent } from '../telemetry/analytics';
import { CREATE, DELETE, UPDATE } from '../telemetry/eventNames';
import {
  type ArchiveThunk,
  deleteRecord,
  getDifferences,
  type RecordThunk,
  setArchivedAt,
  updateRecord,
} from './recordForms';
import { markStepKeyAsFinished, UserOnboardingStepKey } from './userOnboardingSteps';
import { getData } from './vehicleTypes';

// Vehicles are made by the server, and the phone learns of them with the next sync. All else happens here.

const VehicleCreate = `
  mutation VehicleCreate(
    $id: ID, $name: String!, $licensePlate: String, $countryId: String!, $vehicleTypeId: ID!, $odometerUsage: String!
  ) {
    vehicleCreate(
      input: {
        id: $id
        attributes: {
          name: $name, licensePlate: $licensePlate, countryId: $countryId, vehicleTypeId: $vehicleTypeId,
          odometerUsage: $odometerUsage
        }
      }
    ) { vehicle { id } }
  }`;

const VehicleUpdateMutation = `
  mutation VehicleUpdateMutation($id: ID!, $vehicleName: String, $vehicleTypeId: ID) {
    vehicleUpdate(input: { id: $id, attributes: { name: $vehicleName, vehicleTypeId: $vehicleTypeId } }) {
      vehicle { id }
    }
  }`;

interface VehiclePayload {
  vehicle?: { id: string } | null;
}

/**
 * The ids of vehicles, by their values, of which nobody knows whether the server made them: asked again with the same id,
 * it makes no second one.
 */
const memory = processState(() => ({ unansweredIds: new Map<string, string>() }));

/** Gives the new vehicle's id. Throws the error's text, which may be empty. */
export async function createVehicle(
  name: string,
  licensePlate: string | undefined,
  countryId: string,
  vehicleTypeId: number,
  odometerUsage: string,
): Promise<string | undefined> {
  const values = { name, licensePlate, countryId, vehicleTypeId, odometerUsage };
  const key = JSON.stringify([getUser()?.id, values]);
  const id = memory.unansweredIds.get(key) ?? createUuid();
  memory.unansweredIds.set(key, id);
  const response = await GraphqlClient.mutate<{ vehicleCreate?: VehiclePayload | null }>('vehicleCreateMutation', {
    mutation: VehicleCreate,
    variables: { id, ...values },
  });
  const vehicle = getData(response)?.vehicleCreate?.vehicle;
  memory.unansweredIds.delete(key);
  return vehicle?.id;
}

/** Never throws: the caller looks at `error`. */
export function updateVehicle(
  id: string,
  vehicleName?: string,
  vehicleTypeId?: number,
): Promise<GraphqlResponse<{ vehicleUpdate?: VehiclePayload | null }>> {
  return GraphqlClient.mutate('vehicleNameAndTypeMutation', {
    mutation: VehicleUpdateMutation,
    variables: { id, vehicleName, vehicleTypeId },
  });
}

/** Vehicles are made by the server: an unknown one cannot be saved. */
export function saveVehicle(
  vehicleId: string,
  name: string,
  licensePlate?: string | null,
  odometerUsage?: string | null,
  vehicleTypeId?: number,
): void {
  const vehicle = VehicleDAO().get(vehicleId);
  if (vehicle) {
    if (name !== vehicle.name) {
      markStepKeyAsFinished(UserOnboardingStepKey.SETUP_VEHICLE);
    }
    updateRecord(
      VEHICLE_SCHEMA_NAME,
      VehicleDAO(),
      vehicle,
      getDifferences(vehicle, { name, licensePlate, odometerUsage, ...(vehicleTypeId && { vehicleTypeId }) }),
    );
  } else {
    warn('saveVehicle', new Error('NotImplementedException'));
    logCRUDEvent('vehicle', CREATE);
    trySync();
  }
}

export const archiveVehicle: ArchiveThunk = (id) => async (dispatch, getState) => {
  const archivedAt = now();
  const trackingChoice = getTrackingChoice();
  const { currentVehicleId, currentMonth } = getState().selection;
  if (setArchivedAt(VehicleDAO(), id, archivedAt)) {
    dispatch(leaveVehicle(id));
    logCRUDEvent('vehicle', UPDATE);
  }
  return async () => {
    await dispatch(restoreVehicle(id));
    if (currentVehicleId === id) {
      dispatch(updateMonthAndVehicle(currentMonth, id));
    }
    if (returnDevicesToVehicle(id, archivedAt)) {
      await devicesReturned('vehicle_archive_undone', trackingChoice);
    }
  };
};

/** The vehicle alone: its beacon may lie elsewhere by now. */
export const restoreVehicle: RecordThunk = (id) => async () => {
  if (setArchivedAt(VehicleDAO(), id, null)) {
    logCRUDEvent('vehicle', UPDATE);
  }
};

export const deleteVehicle: RecordThunk = (id) => async (dispatch) => {
  if (deleteRecord(VehicleDAO(), id)) {
    dispatch(leaveVehicle(id));
    logCRUDEvent('vehicle', DELETE);
  }
};

/** The vehicle that every person has from the beginning. */
export const setFirstVehicleNameAndType =
  (name: string, vehicleTypeId: number): Thunk<Promise<void>> =>
  async () => {
    const vehicle = VehicleDAO().getAllActiveNotArchived()[0];
    if (vehicle) {
      VehicleDAO().setValueAndChange(vehicle, 'name', name);
      VehicleDAO().setValueAndChange(vehicle, 'vehicleTypeId', vehicleTypeId);
      logCRUDEvent('vehicle', UPDATE);
    }
  };

/** Chooses another vehicle when the current one is no longer in use. */
export const switchCurrentVehicleIfNecessary =
  (vehicleId: string): Thunk =>
  (dispatch, getState) => {
    const { currentVehicleId, currentMonth } = getState().selection;
    const other = VehicleDAO()
      .getAllActiveNotArchived()
      .find(({ id }) => id !== vehicleId);
    if (currentVehicleId === vehicleId && other && currentMonth) {
      dispatch(updateMonthAndVehicle(currentMonth, other.id));
    }
  };

/** Its beacon and its place in automatic trips go with it. */
const leaveVehicle =
  (id: string): Thunk =>
  (dispatch) => {
    dispatch(switchCurrentVehicleIfNecessary(id));
    if (removeDeviceFromVehicle(id)) {
      devicesChanged('vehicle_left').catch((error) => logError(error, 'vehicleEdits # leaveVehicle'));
    }
    vehicleArchived(id);
  };
