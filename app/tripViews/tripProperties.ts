import type { OrganisationRecord } from '../database/schemas/organisation';
import type { TagRecord } from '../database/schemas/tag';
import type { VehicleRecord } from '../database/schemas/vehicle';
import type { TripTypeId } from '../database/tripCodes';

/** What a person can choose from for any trip. */
export interface TripChoices {
  vehicles: readonly VehicleRecord[];
  workplaces: readonly OrganisationRecord[];
}

/** What was chosen for a trip, and how it is changed. */
export interface TripProperties extends TripChoices {
  vehicle?: VehicleRecord;
  workplace?: OrganisationRecord;
  tags: readonly TagRecord[];
  taggingEnabled: boolean;
  setTripType: (tripTypeId: TripTypeId) => void;
  setVehicle: (vehicle: VehicleRecord) => void;
  setOrganisation: (workplace: OrganisationRecord) => void;
  onTagsPress: () => void;
}

/** Adds what the trip has itself, where that was archived since: its menu leads from there to what is in use. */
export function addOwn<Choice extends { id: string }>(inUse: readonly Choice[], own?: Choice): readonly Choice[] {
  return own && !inUse.some(({ id }) => id === own.id) ? [own, ...inUse] : inUse;
}
