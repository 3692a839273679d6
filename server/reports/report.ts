import type { DistanceUnit } from '../../app/localization/countries';
import type { OdometerReading } from './odometer';

// Distances and amounts are in thousandths, as in the trips.

/** What a person wants a report of. */
export interface ReportQuestion {
  /** The first and the last day, such as "2026-05-31". */
  from: string;
  to: string;
  /** Without one, the trips of all. */
  vehicleId?: string;
  /** Leaves out personal trips: a workplace has no part in them. */
  organisationId?: string;
  /** With commas between. Only trips that have one of them. */
  tagIds?: string;
}

/** A report keeps this as it was on the day it was made. */
export interface Report extends ReportQuestion {
  /** The day. */
  madeOn?: string;
  listsPersonalTrips: boolean;
  person: { name: string; address: string; registrationNumber: string; countryId: string };
  organisation?: { name: string; address: string };
  /** Of the tags that were asked for. */
  tagNames?: readonly string[];
  /** Those of the trips, also of trips that it doesn't list. */
  vehicles: readonly ReportVehicle[];
  /** Those of the trips. Reports of earlier versions have none. */
  workplaces?: readonly ReportWorkplace[];
  /** In the order of their starts. */
  trips: readonly ReportTrip[];
}

export interface ReportVehicle {
  id: string;
  name: string;
  licensePlate: string;
  distanceUnit: DistanceUnit;
  /** Such as "DKK". */
  currency: string;
  /** At the edges of the period, if there are readings. Reports of earlier versions have none. */
  odometer?: readonly OdometerReading[];
}

export interface ReportWorkplace {
  id: string;
  name: string;
}

export interface ReportTrip {
  id: string;
  /** Local times, such as "2026-05-31T14:05". */
  startAt: string;
  stopAt: string;
  /** Of both times, such as "UTC+2", if the clocks changed on the way. */
  offsets?: readonly string[];
  tripTypeId: number;
  vehicleId: string;
  /** Missing for personal trips. */
  organisationId?: string;
  distance: number;
  /** Nobody measured the distance. */
  isEstimate?: boolean;
  amount: number;
  /** If the vehicle's country had another one on that day than at the end of the report. */
  currency?: string;
  /** One for each rate that the trip was paid by. */
  lines: readonly RateLine[];
  /** Missing for a trip of which a report tells only the distance. */
  details?: TripDetails;
  /** What somebody should know before the report is made; a report doesn't keep it. */
  notice?: { isUnsorted: boolean; isReported: boolean } & Pick<TripDetails, 'from' | 'to'>;
}

export interface TripDetails {
  from: string;
  to: string;
  purpose: string;
  tags: readonly string[];
}

export interface RateLine {
  /** In the currency, for each unit of distance. */
  rate: number;
  /** The first day of an official rate that was not renewed for the year of the trip. */
  since?: string;
  distance: number;
  amount: number;
}
