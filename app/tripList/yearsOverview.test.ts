import { beforeEach, expect, it } from 'vitest';
import { TripTypeId } from '../database/tripCodes';
import { initRealm, VehicleDAO } from '../database/userDatabase';
import { getEmptyYearsOverview, getYearsOverviewFromTrips } from './yearsOverview';

const { BUSINESS, PRIVATE } = TripTypeId;
const TODAY = new Date(2025, 2, 15);

beforeEach(() => {
  initRealm('anna');
  VehicleDAO().update({ id: 'pickup', name: 'Pickup', countryId: 'US', vehicleTypeId: 1, distanceUnit: 'mi' });
});

const drive = (start: string, tripTypeId: number | null, reimbursementSubunit: number | null = null) => ({
  startAt: new Date(start),
  tripTypeId,
  reimbursementSubunit,
  distance: 1000,
  vehicleId: 'pickup',
});

it('adds up trips by year, month and week, even around New Year', () => {
  const years = getYearsOverviewFromTrips(
    [
      drive('2025-01-02T08:00', BUSINESS, 500),
      drive('2025-01-01T09:00', PRIVATE),
      drive('2025-01-01T08:00', null),
      drive('2024-12-31T08:00', PRIVATE),
    ],
    TODAY,
  );
  const count = ({
    tripCount,
    distance,
    reimbursement,
    businessShare,
    personalShare,
  }: (typeof years)[0]['weeks'][0]) => [tripCount, distance, reimbursement, businessShare, personalShare];
  expect(years.map(({ id, tripsCount, current, distanceUnit }) => [id, tripsCount, current, distanceUnit])).toEqual([
    ['2025', 3, true, 'mi'],
    ['2024', 1, false, 'mi'],
  ]);
  expect(years.map(({ weeks }) => weeks.map(count))).toEqual([[[3, 3000, 500, 0.5, 0.5]], [[1, 1000, 0, 0, 1]]]);
  expect(years[0]?.months[0]).toMatchObject({ id: '0', tripCount: 3, businessShare: 0.5 });
  expect(years[0]?.weeks[0]?.id).toBe(years[1]?.weeks[0]?.id);
  expect(years[0]?.weeks[0]?.start).toEqual(new Date(2024, 11, 30));
});

it.each([
  { today: new Date(2025, 0, 2), months: [1, 12, 12], weeks: [1, 53, 53] },
  { today: TODAY, months: [3, 12, 12], weeks: [11, 53, 53] },
])('lists the weeks and months of three years for an empty log (today is $today)', ({ today, months, weeks }) => {
  const years = getEmptyYearsOverview(today);
  expect(years.map((year) => year.months.length)).toEqual(months);
  expect(years.map((year) => year.weeks.length)).toEqual(weeks);
  expect(years[2]?.weeks.at(-1)?.start).toEqual(new Date(2022, 11, 26));
  expect(years[0]?.distanceUnit).toBe('mi');
});
