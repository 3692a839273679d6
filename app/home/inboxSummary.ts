import { TripTypeId } from '../database/tripCodes';
import { getCurrencyOptions } from '../domain/currencies';
import { getReimbursementDisplayString } from '../domain/reimbursementTexts';
import { FALLBACK_DISTANCE_UNIT, type Trips } from '../domain/tripQueries';
import { getVehicleOfLatestTrip } from '../domain/vehicleOfNewTrip';
import { getUnreviewedTrips } from '../edits/tripReview';
import { DateFormat, getDateFormatted } from '../localization/dateFormats';
import { distanceToDisplayNumber } from '../localization/numbers';

/** What a person is shown before they mark all trips as reviewed. What has no value has no row. */
export interface ReviewAllSummary {
  tripInboxOverviewPeriod: string;
  tripCountBusinessFormatted?: string;
  tripCountPersonalFormatted?: string;
  tripCountMedicalFormatted?: string;
  tripCountCharityFormatted?: string;
  distanceFormatted?: string;
  reimbursementFormatted?: string;
}

export function getInboxReviewAllSummaryData(): ReviewAllSummary {
  const trips = getUnreviewedTrips();
  if (trips.isEmpty()) {
    return { tripInboxOverviewPeriod: '' };
  }
  const { counts, distance, reimbursement, period } = getSummaryForTrips(trips);
  const vehicle = getVehicleOfLatestTrip();
  const toText = (tripTypeId: TripTypeId) => counts.get(tripTypeId)?.toString();
  return {
    tripInboxOverviewPeriod: period,
    tripCountBusinessFormatted: toText(TripTypeId.BUSINESS),
    tripCountPersonalFormatted: toText(TripTypeId.PRIVATE),
    tripCountMedicalFormatted: toText(TripTypeId.MEDICAL),
    tripCountCharityFormatted: toText(TripTypeId.CHARITY),
    // All in the unit and the currency of the vehicle in use.
    distanceFormatted: `${distanceToDisplayNumber(distance)} ${vehicle.distanceUnit || FALLBACK_DISTANCE_UNIT}`,
    reimbursementFormatted: getReimbursementDisplayString(reimbursement, getCurrencyOptions(vehicle.countryId ?? '')),
  };
}

/** In one pass, as there may be thousands. */
export function getSummaryForTrips(trips: Trips) {
  const counts = new Map<number, number>();
  let distance = 0;
  let reimbursement = 0;
  let first: Date | undefined;
  let last: Date | undefined;
  for (const { tripTypeId, distance: tripDistance, reimbursementSubunit, startAt } of trips) {
    if (tripTypeId) {
      counts.set(tripTypeId, (counts.get(tripTypeId) ?? 0) + 1);
    }
    distance += tripDistance;
    reimbursement += reimbursementSubunit ?? 0;
    if (startAt) {
      first = first && first < startAt ? first : startAt;
      last = last && last > startAt ? last : startAt;
    }
  }
  const toText = (date: Date) => getDateFormatted(date, DateFormat.ShortReadableDate);
  return { counts, distance, reimbursement, period: first && last ? `${toText(first)} - ${toText(last)}` : '' };
}
