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
