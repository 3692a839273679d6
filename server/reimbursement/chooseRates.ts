import { CAR } from '../rateTable';
import { getStandardRates, type StandardRate } from '../standardRates';
import type { Records } from '../sync/records';
import type { CustomRates } from './customRates';

export interface RateQuestion {
  vehicleId: string | null | undefined;
  organisationId: string | null | undefined;
  tripTypeId: number;
  /** A day such as "2024-05-31". */
  date: string;
}

/** Finds the rates by which a workplace pays for a trip: none, one, or one for each band of the yearly distance. */
export function createRateChooser(records: Records, customRates: CustomRates) {
  return (userId: string, { vehicleId, organisationId, tripTypeId, date }: RateQuestion): StandardRate[] => {
    const organisation = organisationId ? records.get(userId, 'organisation', organisationId) : undefined;
    const vehicle = vehicleId ? records.get(userId, 'vehicle', vehicleId) : undefined;
    const { countryId } = vehicle ?? records.get(userId, 'user', userId) ?? {};
    const vehicleTypeId = Number(vehicle?.vehicleTypeId ?? CAR);
    switch (organisation?.reimbursementMethod) {
      case 'standard':
        return getStandardRates(`${countryId}`, tripTypeId, date, vehicleTypeId);
      case 'custom':
        return customRates.find(`${organisationId}`, tripTypeId, vehicleTypeId, date);
      default:
        return [];
    }
  };
}

export type RateChooser = ReturnType<typeof createRateChooser>;
