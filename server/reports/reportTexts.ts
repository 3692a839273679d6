import type { Wording } from '../wording/wording';
import type { Report, ReportTrip, ReportVehicle } from './report';

/** Names and number plates of the vehicles that were driven. */
export function describeVehicles({ vehicles }: Pick<Report, 'vehicles'>, wording: Wording): string {
  return vehicles
    .map(({ name, licensePlate }) =>
      [name || wording.t('report.unknown_vehicle'), licensePlate].filter(Boolean).join(' '),
    )
    .join(', ');
}

/** What stands in the row of a trip, beside its places. What is the same in all rows is left out. */
export class TripTexts {
  private readonly vehicles: ReadonlyMap<string, ReportVehicle>;
  private readonly hasTypes: boolean;
  private readonly isMixed: boolean;

  constructor(
    { vehicles, trips }: Pick<Report, 'vehicles' | 'trips'>,
    private readonly wording: Wording,
  ) {
    this.vehicles = new Map(vehicles.map((vehicle) => [vehicle.id, vehicle]));
    this.hasTypes = new Set(trips.filter(({ details }) => details).map(({ tripTypeId }) => tripTypeId)).size > 1;
    this.isMixed = new Set(vehicles.map(({ distanceUnit, currency }) => distanceUnit + currency)).size > 1;
  }

  getTimes({ startAt, stopAt }: ReportTrip): string {
    return `${startAt.slice(11)}–${stopAt.slice(11)}`;
  }

  /** Type, vehicle and tags. */
  getMarks({ tripTypeId, vehicleId, details }: ReportTrip): string {
    const vehicleName = this.vehicles.size > 1 && this.vehicles.get(vehicleId)?.name;
    return [this.hasTypes && this.wording.tripType(tripTypeId), vehicleName, ...(details?.tags ?? [])]
      .filter(Boolean)
      .join(' · ');
  }

  /** `hasUnit` for where no column can name it. */
  getDistance({ vehicleId }: ReportTrip, distance: number, hasUnit = this.isMixed): string {
    const unit = hasUnit ? ` ${this.vehicles.get(vehicleId)?.distanceUnit}` : '';
    return this.wording.distance(distance) + unit;
  }

  getAmount({ vehicleId }: ReportTrip, amount: number): string {
    const currency = this.vehicles.get(vehicleId)?.currency;
    return this.isMixed && currency ? this.wording.money(amount, currency) : this.wording.amount(amount);
  }
}
