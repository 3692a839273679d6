import { findFormerCurrency, getCurrencyId, getDistanceUnit } from '../../app/localization/countries';
import type { ServerDatabase } from '../database';
import type { StandardRate } from './standardRates';

interface CustomRate {
  organisationId: string;
  tripTypeId: number;
  vehicleTypeId: number;
  /** Its currency and its unit of distance are those of the amount. */
  countryId: string;
  /** Days such as "2024-01-01". */
  dateMin: string;
  dateMax: string;
  amount: number;
}

interface FoundRate extends StandardRate {
  /** By the person, or with a new workplace that pays as another does. */
  savedAt: number;
}

/** Rates that people set for their workplaces. */
export class CustomRates {
  constructor(private readonly database: ServerDatabase) {}

  create({ organisationId, tripTypeId, vehicleTypeId, countryId, dateMin, dateMax, amount }: CustomRate): string {
    const { lastInsertRowid } = this.database
      .prepare(
        `INSERT INTO custom_rate (
           organisation_id, trip_type_id, vehicle_type_id, country_id, date_min, date_max, amount, saved_at)
         VALUES (?, ?, ?, ?, ?, ?, ?, ?)`,
      )
      .run(organisationId, tripTypeId, vehicleTypeId, countryId, dateMin, dateMax, amount, Date.now());
    return `${lastInsertRowid}`;
  }

  /**
   * The latest that a person set for this day; without one, that of the latest days before, so that a rate holds until
   * there is a new one. It is for vehicles of all types, as people set one for all. Nothing where the workplace has no rate
   * for such trips in the currency and unit of the country yet.
   */
  find(organisationId: string, tripTypeId: number, countryId: string, date: string): FoundRate[] | undefined {
    const rate = this.database
      .prepare<unknown[], Omit<FoundRate, 'distanceMin' | 'distanceMax'> & { countryId: string }>(
        `SELECT CAST(id AS TEXT) AS id, trip_type_id AS tripTypeId, vehicle_type_id AS vehicleTypeId,
           country_id AS countryId, date_min AS dateMin, date_max AS dateMax, amount, saved_at AS savedAt
         FROM custom_rate
         WHERE organisation_id = ? AND trip_type_id = ? AND date_min <= ?
         ORDER BY min(date_max, ?) DESC, custom_rate.id DESC`,
      )
      .all(organisationId, tripTypeId, date, date)
      .find((candidate) => hasSameUnits(candidate.countryId, countryId, date));
    return rate && [{ ...rate, amount: convertAmount(rate, date), distanceMin: null, distanceMax: null }];
  }

  /** On which another rate may begin to count. */
  listChangeDays(organisationId: string): string[] {
    return this.database
      .prepare<[string], string>('SELECT DISTINCT date_min FROM custom_rate WHERE organisation_id = ?')
      .pluck()
      .all(organisationId);
  }

  /** Gives a new workplace the rates of another: of those that were corrected, the last. */
  copy(fromOrganisationId: string, toOrganisationId: string): void {
    this.database
      .prepare(
        `INSERT INTO custom_rate (
           organisation_id, trip_type_id, vehicle_type_id, country_id, date_min, date_max, amount, saved_at)
         SELECT ?, trip_type_id, vehicle_type_id, country_id, date_min, date_max, amount, ? FROM custom_rate
         WHERE id IN (
           SELECT max(id) FROM custom_rate WHERE organisation_id = ?
           GROUP BY trip_type_id, country_id, date_min, date_max)
         ORDER BY id`,
      )
      .run(toOrganisationId, Date.now(), fromOrganisationId);
  }
}

/** Where the country has another currency since the rate was set, so much of that is paid. */
function convertAmount(
  { amount, countryId, dateMin }: Pick<CustomRate, 'amount' | 'countryId' | 'dateMin'>,
  date: string,
) {
  const [, firstDay = '', , ratio = 1] = findFormerCurrency(countryId) ?? [];
  return dateMin < firstDay && firstDay <= date ? Math.round((amount / ratio) * 10_000) / 10_000 : amount;
}

const hasSameUnits = (countryId: string, other: string, date: string) =>
  getCurrencyId(countryId, date) === getCurrencyId(other, date) &&
  getDistanceUnit(countryId) === getDistanceUnit(other);
