import type { ServerDatabase } from '../database';
import type { StandardRate } from './standardRates';

interface CustomRate {
  organisationId: string;
  tripTypeId: number;
  vehicleTypeId: number;
  /** Days such as "2024-01-01". */
  dateMin: string;
  dateMax: string;
  /** In the currency, for each unit of distance. */
  amount: number;
}

/** Rates that people set for their workplaces. */
export class CustomRates {
  constructor(private readonly database: ServerDatabase) {}

  create({ organisationId, tripTypeId, vehicleTypeId, dateMin, dateMax, amount }: CustomRate): string {
    const { lastInsertRowid } = this.database
      .prepare(
        `INSERT INTO custom_rate (organisation_id, trip_type_id, vehicle_type_id, date_min, date_max, amount)
         VALUES (?, ?, ?, ?, ?, ?)`,
      )
      .run(organisationId, tripTypeId, vehicleTypeId, dateMin, dateMax, amount);
    return `${lastInsertRowid}`;
  }

  /**
   * The latest that a person set for this day; without one, that of the latest days before, so that a rate holds until
   * there is a new one. One that was set for another type of vehicle serves too.
   */
  find(organisationId: string, tripTypeId: number, vehicleTypeId: number, date: string): StandardRate[] {
    const rate = this.database
      .prepare<[string, number, string, number, string], Omit<StandardRate, 'distanceMin' | 'distanceMax'>>(
        `SELECT CAST(id AS TEXT) AS id, trip_type_id AS tripTypeId, vehicle_type_id AS vehicleTypeId,
           date_min AS dateMin, date_max AS dateMax, amount
         FROM custom_rate
         WHERE organisation_id = ? AND trip_type_id = ? AND date_min <= ?
         ORDER BY vehicle_type_id = ? DESC, min(date_max, ?) DESC, id DESC LIMIT 1`,
      )
      .get(organisationId, tripTypeId, date, vehicleTypeId, date);
    return rate ? [{ ...rate, distanceMin: null, distanceMax: null }] : [];
  }

  /** Whether the workplace has had a rate of its own by that day. */
  hasBegun(organisationId: string, date: string): boolean {
    return Boolean(
      this.database
        .prepare('SELECT 1 FROM custom_rate WHERE organisation_id = ? AND date_min <= ? LIMIT 1')
        .get(organisationId, date),
    );
  }

  /** Gives a new workplace the rates of another. */
  copy(fromOrganisationId: string, toOrganisationId: string): void {
    this.database
      .prepare(
        `INSERT INTO custom_rate (organisation_id, trip_type_id, vehicle_type_id, date_min, date_max, amount)
         SELECT ?, trip_type_id, vehicle_type_id, date_min, date_max, amount FROM custom_rate
         WHERE organisation_id = ? ORDER BY id`,
      )
      .run(toOrganisationId, fromOrganisationId);
  }
}
