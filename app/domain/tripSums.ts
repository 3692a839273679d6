import type { TripRecord } from '../database/schemas/trip';
import { getCurrencyId } from '../localization/countries';
import { convertDistance } from './convertDistance';
import { type CurrencyOptions, getCurrencyOptions } from './currencies';
import { getPayingCountryId, getReimbursementDisplayString } from './reimbursementTexts';
import { FALLBACK_DISTANCE_UNIT } from './tripQueries';
import { getVehicle } from './vehicles';

/** What trips come to whose vehicles may count in several units and currencies. */
export interface TripSums {
  /** In thousandths of the unit, which is that of the first trip unless it is given. */
  distance?: number;
  distanceUnit?: string;
  /** In thousandths of this country's currency. Amounts in several currencies have no sum: it is not a number. */
  reimbursement?: number;
  countryId?: string;
}

type SummedTrip = Pick<TripRecord, 'vehicleId' | 'distance' | 'reimbursementSubunit'>;

/** Looks each vehicle up once, as there may be thousands of trips. */
export function createAdder(): (sums: TripSums, trip: SummedTrip) => void {
  const vehicles = new Map<string | null, { distanceUnit: string; countryId: string }>();
  const describeVehicle = (id: string | null) => {
    const distanceUnit = getVehicle(id)?.distanceUnit ?? FALLBACK_DISTANCE_UNIT;
    const described = { distanceUnit, countryId: getPayingCountryId(id) };
    vehicles.set(id, described);
    return described;
  };
  return (sums, { vehicleId, distance, reimbursementSubunit }) => {
    const { distanceUnit, countryId } = vehicles.get(vehicleId) ?? describeVehicle(vehicleId);
    sums.distanceUnit ??= distanceUnit;
    sums.distance = (sums.distance ?? 0) + convertDistance(distance, distanceUnit, sums.distanceUnit);
    if (reimbursementSubunit) {
      sums.countryId ??= countryId;
      const hasOneCurrency = sums.countryId === countryId || getCurrencyId(sums.countryId) === getCurrencyId(countryId);
      sums.reimbursement = hasOneCurrency ? (sums.reimbursement ?? 0) + reimbursementSubunit : Number.NaN;
    }
  };
}

/** Sums without an amount are told in the given currency, and those that are no number not at all. */
export function getAmountText({ reimbursement = 0, countryId }: TripSums, options?: CurrencyOptions | null) {
  return Number.isNaN(reimbursement)
    ? undefined
    : getReimbursementDisplayString(reimbursement, countryId ? getCurrencyOptions(countryId) : options);
}
