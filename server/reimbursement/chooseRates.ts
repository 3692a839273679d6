import { TripTypeId } from '../../app/database/tripCodes';
import { LocalTimes } from '../localTimes';
import type { Records } from '../sync/records';
import type { CustomRates } from './customRates';
import { CAR } from './ratesByCountry';
import { getMethodOn } from './reimbursementMethods';
import { getStandardRates, type StandardRate } from './standardRates';

/** The attributes of a trip that decide its rates. */
export interface RateQuestion {
  vehicleId?: unknown;
  organisationId?: unknown;
  tripTypeId?: unknown;
  /** A time, or a day such as "2024-05-31". */
  startAt?: unknown;
  startLat?: unknown;
  startLon?: unknown;
}

/**
 * Finds the rates by which a workplace pays for a trip: none, one, or one for each band of the yearly distance. Made for
 * one person and one piece of work: it remembers what it has read.
 */
export type RateChooser = (trip: RateQuestion) => readonly StandardRate[];

export function createRateChooser(records: Records, customRates: CustomRates) {
  const times = new LocalTimes();
  return (userId: string): RateChooser => {
    const attributes = new Map<string, Record<string, unknown> | undefined>();
    const read = (type: string, id: unknown) =>
      remember(attributes, JSON.stringify([type, id]), () => records.get(userId, type, `${id}`));
    const found = new Map<string, readonly StandardRate[]>();

    return ({ vehicleId, organisationId, tripTypeId, startAt, startLat, startLon }) => {
      if (!organisationId || typeof startAt !== 'string' || tripTypeId === TripTypeId.PRIVATE) {
        return [];
      }
      const vehicle = vehicleId ? read('vehicle', vehicleId) : undefined;
      const countryId = `${(vehicle ?? read('user', userId))?.countryId}`;
      const whereabouts = { lat: startLat, lon: startLon, countryId };
      const day = startAt.length === 10 ? startAt : times.get(startAt, whereabouts).slice(0, 10);
      const vehicleTypeId = Number(vehicle?.vehicleTypeId ?? CAR);
      const type = Number(tripTypeId ?? TripTypeId.BUSINESS);
      return remember(found, JSON.stringify([organisationId, countryId, vehicleTypeId, type, day]), () => {
        switch (getMethodOn(day, read('organisation', organisationId))) {
          case 'standard':
            return getStandardRates(countryId, type, day, vehicleTypeId);
          case 'custom':
            return (
              customRates.find(`${organisationId}`, type, countryId, day) ??
              getStandardRates(countryId, type, day, vehicleTypeId)
            );
          default:
            return [];
        }
      });
    };
  };
}

function remember<Value>(known: Map<string, Value>, key: string, find: () => Value): Value {
  if (!known.has(key)) {
    known.set(key, find());
  }
  return known.get(key) as Value;
}
