import type { Wording } from '../wording/wording';
import type { Report, ReportTrip, ReportVehicle } from './report';
import { getWorkplaceNames, type ReportTotals, type Total } from './reportTotals';

/** Names and number plates of the vehicles that were driven. */
export function describeVehicles({ vehicles }: Pick<Report, 'vehicles'>, wording: Wording): string {
  return vehicles
    .map(({ name, licensePlate }) =>
      [name || wording.t('report.unknown_vehicle'), licensePlate].filter(Boolean).join(' '),
    )
    .join(', ');
}

/** What stands beside the places of trips, and in the totals. What is the same in all rows is left out. */
export class ReportTexts {
  private readonly vehicles: ReadonlyMap<string, ReportVehicle>;
  private readonly workplaceNames: ReadonlyMap<string | undefined, string>;
  private readonly hasTypes: boolean;
  private readonly hasCurrencies: boolean;
  private readonly isMixed: boolean;

  constructor(
    report: Pick<Report, 'vehicles' | 'workplaces'>,
    private readonly totals: ReportTotals,
    private readonly wording: Wording,
  ) {
    const { vehicles } = report;
    this.vehicles = new Map(vehicles.map((vehicle) => [vehicle.id, vehicle]));
    this.workplaceNames = getWorkplaceNames(report);
    this.hasTypes = new Set(totals.byRate.map(({ tripTypeId }) => tripTypeId)).size > 1;
    this.hasCurrencies = new Set(vehicles.map(({ currency }) => currency)).size > 1;
    this.isMixed = new Set(vehicles.map(({ distanceUnit, currency }) => distanceUnit + currency)).size > 1;
  }

  getTimes({ startAt, stopAt }: ReportTrip): string {
    return `${this.wording.time(startAt)}–${this.wording.time(stopAt)}`;
  }

  /** Type, workplace, vehicle and tags. */
  getMarks({ tripTypeId, organisationId, vehicleId, details }: ReportTrip): string {
    const vehicleName = this.vehicles.size > 1 && this.vehicles.get(vehicleId)?.name;
    const workplaceName = this.workplaceNames.get(organisationId);
    return [this.hasTypes && this.wording.tripType(tripTypeId), workplaceName, vehicleName, ...(details?.tags ?? [])]
      .filter(Boolean)
      .join(' · ');
  }

  /** `hasUnit` for where no column can name it. */
  getDistance({ vehicleId }: ReportTrip, distance: number, hasUnit = this.isMixed): string {
    const unit = hasUnit ? ` ${this.vehicles.get(vehicleId)?.distanceUnit}` : '';
    return this.wording.distance(distance, this.totals.distanceDecimals) + unit;
  }

  getAmount({ vehicleId }: ReportTrip, amount: number): string {
    const currency = this.vehicles.get(vehicleId)?.currency;
    return this.isMixed && currency ? this.getMoney({ amount, currency }) : this.wording.amount(amount);
  }

  getTotalDistance({ distance, distanceUnit }: Pick<Total, 'distance' | 'distanceUnit'>): string {
    return `${this.wording.distance(distance, this.totals.distanceDecimals)} ${distanceUnit}`;
  }

  getMoney({ amount, currency }: Pick<Total, 'amount' | 'currency'>): string {
    return this.wording.money(amount, currency, this.hasCurrencies);
  }

  /** Of each vehicle that has any: its name, the readings at both edges of the period, and the distance between them. */
  listOdometers(): { name: string; readings: { text: string; day: string }[]; distance: string }[] {
    return [...this.vehicles.values()].flatMap(({ name, distanceUnit, odometer = [] }) => {
      const [first, last] = odometer;
      const write = (distance: number) => `${this.wording.distance(distance)} ${distanceUnit}`;
      return first
        ? {
            name: name || this.wording.t('report.unknown_vehicle'),
            readings: odometer.map(({ day, reading }) => ({ text: write(reading), day: this.wording.day(day) })),
            distance: last ? write(last.reading - first.reading) : '–',
          }
        : [];
    });
  }
}
