import type { RateLine, Report, ReportTrip, ReportVehicle } from './report';

/** Kilometres and miles are never added up, nor are two currencies. */
type Measures = Pick<ReportVehicle, 'distanceUnit' | 'currency'>;

export interface Total extends Measures {
  count: number;
  distance: number;
  amount: number;
}

interface RateGroup {
  vehicle: ReportVehicle;
  tripTypeId: number;
  /** Only where the report has several: each pays the first miles of a year at its better rate. */
  workplaceName?: string;
  rate: number;
  /** As in the last of its trips. */
  since?: string;
}

export interface ReportTotals {
  /** Of the trips that the report lists: one, unless the vehicles are of countries that measure differently. */
  all: Total[];
  /** Also of the trips that it doesn't list. */
  byType: (Total & { tripTypeId: number })[];
  /** As `all`. A trip that passed from one rate to the next counts in both. */
  byRate: (Total & RateGroup)[];
  /** So many are needed to reckon each amount anew, and for distances to add up. */
  distanceDecimals: number;
}

/** By their ids. None where all trips are for the same one: then it needs no telling. */
export function getWorkplaceNames({ workplaces = [] }: Pick<Report, 'workplaces'>): Map<string | undefined, string> {
  return new Map(workplaces.length > 1 ? workplaces.map(({ id, name }) => [id, name]) : []);
}

export function addUp(report: Pick<Report, 'trips' | 'vehicles' | 'workplaces'>): ReportTotals {
  const { trips, vehicles } = report;
  const vehiclesById = new Map(vehicles.map((vehicle) => [vehicle.id, vehicle]));
  const workplaceNames = getWorkplaceNames(report);
  const all = new Sums<object>();
  const byType = new Sums<{ tripTypeId: number }>();
  const byRate = new Sums<RateGroup>();
  for (const trip of trips) {
    const { tripTypeId, distance, amount } = trip;
    const vehicle = vehiclesById.get(trip.vehicleId) as ReportVehicle;
    const { distanceUnit, currency } = vehicle;
    const measures = { distanceUnit, currency: trip.currency ?? currency };
    byType.add(measures, `${tripTypeId}`, { tripTypeId }, distance, amount);
    if (!trip.details) {
      continue;
    }
    all.add(measures, '', {}, distance, amount);
    const workplaceName = workplaceNames.get(trip.organisationId);
    for (const line of listLines(trip)) {
      const { rate, since } = line;
      const key = `${vehicle.id} ${tripTypeId} ${rate} ${workplaceName}`;
      byRate.add(measures, key, { vehicle, tripTypeId, workplaceName, rate, since }, line.distance, line.amount);
    }
  }
  const order = vehicles.map(({ id }) => id);
  return {
    distanceDecimals: trips.some(({ distance, lines }) =>
      [distance, ...lines.map((line) => line.distance)].some((part) => part % 100),
    )
      ? 3
      : 1,
    all: all.list(),
    byType: byType.list().sort((a, b) => a.tripTypeId - b.tripTypeId),
    byRate: byRate
      .list()
      .sort(
        (a, b) =>
          order.indexOf(a.vehicle.id) - order.indexOf(b.vehicle.id) ||
          a.tripTypeId - b.tripTypeId ||
          (a.workplaceName ?? '').localeCompare(b.workplaceName ?? '') ||
          b.rate - a.rate,
      ),
  };
}

/** Of the trips that the report lists. Where somebody drives a car only in private, it is nobody's business. */
export function getListedVehicles({ byRate }: Pick<ReportTotals, 'byRate'>): ReportVehicle[] {
  return [...new Map(byRate.map(({ vehicle }) => [vehicle.id, vehicle])).values()];
}

/** What a trip was paid by, or the trip as a whole. */
export function listLines({ lines, distance, amount }: ReportTrip): readonly RateLine[] {
  return lines.length > 0 ? lines : [{ rate: 0, distance, amount }];
}

class Sums<Group extends object> {
  private readonly totals = new Map<string, Total & Group>();

  add({ distanceUnit, currency }: Measures, key: string, group: Group, distance: number, amount: number): void {
    const wholeKey = `${key} ${distanceUnit} ${currency}`;
    let total = this.totals.get(wholeKey);
    if (!total) {
      total = { ...group, distanceUnit, currency, count: 0, distance: 0, amount: 0 };
      this.totals.set(wholeKey, total);
    }
    Object.assign(total, group);
    total.count += 1;
    total.distance += distance;
    total.amount += amount;
  }

  list(): (Total & Group)[] {
    return [...this.totals.values()];
  }
}
