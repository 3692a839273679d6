import { useMemo } from 'react';
import { getAppInstallationRecord } from '../database/autoTrackingSettings';
import type { LiveRecord } from '../database/engine/types';
import { openDatabases } from '../database/openDatabases';
import type { AppInstallationRecord } from '../database/schemas/appInstallation';
import { AutoTrackingState } from '../database/schemas/appInstallation';
import { UserDAO } from '../database/userDatabase';
import { UserState } from '../database/userState';
import { getLocation } from '../domain/savedLocations';
import { getTrip } from '../domain/tripQueries';
import { getAllVehiclesQuery, getVehicle } from '../domain/vehicles';
import { getAllOrganisationsQuery, getOrganisation } from '../domain/workplaces';
import { useDataList } from './useDataList';
import { useDataObject, useSingletonDataObject } from './useDataObject';

export const useTrip = (id?: string | null) => useDataObject(getTrip, id);
export const useVehicle = (id?: string | null) => useDataObject(getVehicle, id);
export const useOrganisation = (id?: string | null) => useDataObject(getOrganisation, id);
export const useLocation = (id?: string | null) => useDataObject(getLocation, id);

const getUserById = (id: string) => UserDAO().get(id);
export const useUser = () => useDataObject(getUserById, UserState.get().userId);

const getInstallation = () => getAppInstallationRecord() as LiveRecord<AppInstallationRecord> | undefined;
export const useAppInstallation = () => useSingletonDataObject(getInstallation);

/** All vehicles that aren't deleted, including archived ones. */
export function useVehiclesData() {
  const { data, isUpdating } = useDataList(useQuery(getAllVehiclesQuery));
  return { vehicles: data, isUpdating };
}

/** All workplaces that aren't deleted, including archived ones. */
export function useOrganisationsData() {
  const { data, isUpdating } = useDataList(useQuery(getAllOrganisationsQuery));
  return { organisations: data, isUpdating };
}

/**
 * Keeps the same query while the same database is open. With a new query for each render, changes between two of them
 * would be missed.
 */
function useQuery<Results>(createQuery: () => Results): Results {
  const database = openDatabases.user;
  // biome-ignore lint/correctness/useExhaustiveDependencies: the query belongs to the database
  return useMemo(createQuery, [createQuery, database]);
}

export function useAutoTrackingState() {
  const { data } = useAppInstallation();
  return {
    autoTrackingState: data?.autoTrackingState ?? AutoTrackingState.OFF,
    autoTrackingPausedAt: data?.autoTrackingPausedAt ?? null,
    autoTrackingPausedUntil: data?.autoTrackingPausedUntil ?? null,
  };
}
