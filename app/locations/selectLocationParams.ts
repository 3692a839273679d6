import type { Coordinate } from '../domain/coordinates';

/** For the list from which a person chooses the place of one end of a trip. */
export interface SelectLocationParams {
  tripId: string;
  /** Where the trip began or ended. */
  location?: Coordinate;
  isStart: boolean;
  /** The trip is being recorded. */
  tripIsActive: boolean;
  /** What is shown of the place until a location is chosen. */
  placeholderAddress?: string;
  placeholderZipCity?: string;
  /** The choice only goes on to the next step. */
  isEdit?: boolean;
}

/** What the form of a new location begins with. */
export interface CreateLocationParams {
  tripId: string;
  isStart?: boolean;
  tripIsActive?: boolean;
  coords?: Coordinate;
  name?: string;
  address?: string;
  zipcity?: string;
  /** Two letters. */
  country?: string;
  formattedAddress?: string;
  /** The suggested place that was chosen, and who suggested it. */
  sourceId?: string;
  source?: string;
  /** Opens the map at once. */
  showMap?: boolean;
  isEdit?: boolean;
  shouldValidateOnMount?: boolean;
}
