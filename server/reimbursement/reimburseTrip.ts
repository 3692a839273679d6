import { createHash } from 'node:crypto';
import { TripTypeId } from '../../app/database/tripCodes';
import type { ServerDatabase } from '../database';
import type { StandardRate } from '../standardRates';
import type { RateChooser } from './chooseRates';

type Attributes = Record<string, unknown>;

interface Line {
  rateId: number;
  /** Thousandths, as all numbers here. */
  distance: number;
  rateAmountSubunit: number;
  amountSubunit: number;
}

/** Changing one of these changes what a trip brings in. */
const BASIS = ['distance', 'startAt', 'tripTypeId', 'vehicleId', 'organisationId', 'deletedAt'];

/**
 * Works out what the workplace pays for a trip: phones take it from here, so that all show the same. Where the rate
 * falls with the distance driven in a year, a trip may have a line for each of two rates.
 */
export function createReimburser(database: ServerDatabase, chooseRates: RateChooser) {
  const sumDistances = database
    .prepare<[string, string, string], number>(
      `SELECT total(json_extract(attributes, '$.distance')) FROM record
       WHERE type = 'trip' AND user_id = ? AND json_extract(attributes, '$.deletedAt') IS NULL
         AND json_extract(attributes, '$.startAt') >= ? AND json_extract(attributes, '$.startAt') < ?`,
    )
    .pluck();

  /** Gives the attributes that follow from the others; nothing when none of those that count were changed. */
  return (userId: string, trip: Attributes, changed: readonly string[]): Attributes | undefined => {
    if (!changed.some((name) => BASIS.includes(name))) {
      return undefined;
    }
    const { startAt, vehicleId, organisationId } = trip;
    const tripTypeId = Number(trip.tripTypeId ?? TripTypeId.BUSINESS);
    const rates =
      typeof startAt === 'string' && organisationId && tripTypeId !== TripTypeId.PRIVATE
        ? chooseRates(userId, {
            vehicleId: vehicleId as string | null,
            organisationId: `${organisationId}`,
            tripTypeId,
            date: startAt.slice(0, 10),
          })
        : [];
    const before = rates.length > 1 ? (sumDistances.get(userId, `${rates[0]?.dateMin}`, `${startAt}`) ?? 0) : 0;
    const lines = createLines(rates, before, Number(trip.distance ?? 0));
    return {
      reimbursementLines: lines,
      reimbursementRate: lines[0]?.rateAmountSubunit ?? 0,
      reimbursementSubunit: lines.reduce((sum, { amountSubunit }) => sum + amountSubunit, 0),
    };
  };
}

/** `before` is what was driven in the period before the trip. */
function createLines(rates: readonly StandardRate[], before: number, distance: number): Line[] {
  const lines = rates.map(({ id, amount, distanceMin, distanceMax }): Line => {
    const from = Math.max(before, distanceMin ?? 0);
    const to = Math.min(before + distance, distanceMax ?? Number.POSITIVE_INFINITY);
    const rate = Math.round(amount * 1000);
    const part = Math.max(0, to - from);
    return {
      rateId: toNumber(id),
      distance: part,
      rateAmountSubunit: rate,
      amountSubunit: Math.round((part / 1000) * rate),
    };
  });
  const driven = lines.filter((line) => line.distance > 0);
  return driven.length > 0 ? driven : lines.slice(0, 1);
}

/** Phones keep the ids of rates as numbers. */
function toNumber(id: string): number {
  return /^\d+$/.test(id) ? Number(id) : createHash('sha1').update(id).digest().readUInt32BE() >>> 1;
}
