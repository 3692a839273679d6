import type { LiveRecord } from '../database/engine/types';
import type { OrganisationRecord } from '../database/schemas/organisation';
import { OrganisationDAO } from '../database/userDatabase';
import { logError } from '../foundation/log';
import { getAllBusinessTripsWithVehicle, getLatestBusinessTrip } from './tripQueries';
import { getOrganisation } from './workplaces';

type Organisation = LiveRecord<OrganisationRecord>;

/** Of the latest trip that was not private, also when the workplace was archived since. */
export function getLatestUsedOrganisation(gpsOnly = true): Organisation | undefined {
  return getOrganisation(getLatestBusinessTrip(gpsOnly)?.organisationId);
}

export function getLatestUsedOrganisationWithFallback(gpsOnly = true): Organisation | undefined {
  return getLatestUsedOrganisation(gpsOnly) ?? getDefaultOrganisation();
}

export function getDefaultOrganisation(): Organisation | undefined {
  return OrganisationDAO().getAllActiveNotArchived()[0];
}

/** Only the vehicle's latest trip counts: who left a workplace is not taken back to an older one. */
export function getLatestOrganisationWithVehicle(vehicleId?: string | null): Organisation | undefined {
  try {
    const organisation = getOrganisation(getAllBusinessTripsWithVehicle(vehicleId)[0]?.organisationId);
    return organisation?.deletedAt || organisation?.archivedAt ? undefined : organisation;
  } catch (error) {
    logError(error, 'data#getLatestOrganisationWithVehicle');
    return undefined;
  }
}
