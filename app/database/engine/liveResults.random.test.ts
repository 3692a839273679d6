import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { describeOnEachDriver } from './testing/drivers';
import { createRandom, replay } from './testing/random';
import { openTripLog, type Point, type Trip } from './testing/tripLog';
import type { ListChanges, LiveResults, ObjectDatabase, RecordChanges } from './types';

// Random writes against a plain model: after each turn every observed result, its change set and each record must agree
// with it, and so must a reopened file. A seed that fails belongs into the list for good.

interface ModelTrip {
  id: string;
  distance: number;
  startAt: number | null;
  vehicleId: string | null;
  note: string | null;
  route: string[];
}

type Model = Map<string, ModelTrip>;

const byStart = (a: ModelTrip, b: ModelTrip) => (a.startAt ?? -1) - (b.startAt ?? -1);

const RESULTS: [string, (all: LiveResults<Trip>) => LiveResults<Trip>, (all: ModelTrip[]) => ModelTrip[]][] = [
  ['all', (all) => all, (all) => all],
  ['newest first', (all) => all.sorted('startAt', true), (all) => all.sort(byStart).reverse()],
  [
    'one vehicle, by start and note',
    (all) => all.filtered('vehicleId == $0', 'v1').sorted('note').sorted('startAt'),
    (all) =>
      all
        .filter(({ vehicleId }) => vehicleId === 'v1')
        .sort((a, b) => (a.note ?? '').localeCompare(b.note ?? ''))
        .sort(byStart),
  ],
  [
    'with a start, long or noted',
    (all) => all.filtered('startAt != null AND (distance > 50 OR note CONTAINS[c] $0)', 'É'),
    (all) => all.filter(({ startAt, distance, note }) => startAt !== null && (distance > 50 || note === 'café')),
  ],
  ['with a route', (all) => all.filtered('route.@count > 0'), (all) => all.filter(({ route }) => route.length > 0)],
  [
    'through a northern point',
    (all) => all.filtered('route.lat > 5').sorted('distance'),
    (all) => all.filter(({ route }) => route.some((id) => Number(id) > 5)).sort((a, b) => a.distance - b.distance),
  ],
];

function writeAtRandom(random: (limit: number) => number, database: ObjectDatabase, model: Model): void {
  const id = `t${random(12)}`;
  const stored = model.get(id);
  const live = database.get<Trip>('Trip', id);
  expect(live?.id).toBe(stored?.id);
  const change: Partial<ModelTrip> = {
    ...(random(2) && { startAt: random(4) ? random(6) * 1000 : null }),
    ...(random(2) && { vehicleId: random(3) ? `v${random(3)}` : null }),
    ...(random(2) && { distance: random(100) }),
    ...(random(3) === 0 && { note: random(2) ? 'café' : null }),
  };
  const { startAt, ...others } = change;
  const values = { ...others, ...(startAt !== undefined && { startAt: startAt === null ? null : new Date(startAt) }) };
  const route = Array.from({ length: random(4) }, () => String(random(10)));
  const points = (ids: string[]) => ids.map((point) => ({ id: point, lat: Number(point) }));
  if (!live || !stored) {
    database.upsert('Trip', { id, ...values, route: points(route) });
    model.set(id, { id, distance: 0, startAt: null, vehicleId: null, note: null, ...change, route });
    return;
  }
  switch (random(6)) {
    case 0:
      database.delete(live);
      model.delete(id);
      break;
    case 1:
      live.route.push(...(points(route) as Point[]));
      stored.route.push(...route);
      break;
    case 2:
      Object.assign(live, { route: [...live.route].reverse() });
      stored.route.reverse();
      break;
    case 3:
      database.upsert('Trip', { id, ...values });
      Object.assign(stored, change);
      break;
    default:
      Object.assign(live, values);
      Object.assign(stored, change);
  }
}

describeOnEachDriver('random writes', () => {
  beforeEach(() => {
    vi.useFakeTimers();
  });
  afterEach(() => {
    vi.useRealTimers();
  });

  test.each([1, 2, 3, 4, 5, 6])('agree with a plain model (seed %i)', { timeout: 60_000 }, (seed) => {
    const random = createRandom(seed);
    let model: Model = new Map();
    let database = openTripLog();

    for (let session = 0; session < 3; session++) {
      const ids = (results: Iterable<{ id: string }>) => Array.from(results, ({ id }) => id);
      const observed = RESULTS.map(([name, select, expected]) => {
        const results = select(database.getAll<Trip>('Trip'));
        const heard: ListChanges[] = [];
        results.addListener((_, changes) => heard.push(changes));
        return { name, results, expected, heard, known: ids(results), idle: select(database.getAll<Trip>('Trip')) };
      });
      vi.runAllTimers();
      for (const { heard } of observed) {
        expect(heard.splice(0)).toEqual([
          { deletions: [], insertions: [], newModifications: [], oldModifications: [] },
        ]);
      }

      for (let turn = 0; turn < 60; turn++) {
        const before = structuredClone(model);
        const changed = new Map<string, string[]>();
        const listen = (trip: { id: string }, changes: RecordChanges) => {
          if (!changes.deleted && changes.changedProperties.length > 0) {
            changed.set(trip.id, changes.changedProperties);
          }
        };
        const records = database.getAll<Trip>('Trip').snapshot();
        for (const record of records) {
          record.addListener(listen);
        }
        vi.runAllTimers();

        for (let commit = random(3); commit >= 0; commit--) {
          const attempt = structuredClone(model);
          const isFailing = random(4) === 0;
          const write = () =>
            database.write(() => {
              for (let count = random(5); count >= 0; count--) {
                writeAtRandom(random, database, attempt);
                if (random(3) === 0) {
                  const { name, results, expected } = observed[random(observed.length)] as (typeof observed)[number];
                  expect(ids(results), name).toEqual(ids(expected([...attempt.values()])));
                }
              }
              if (isFailing) {
                throw new RangeError('undone');
              }
            });
          if (isFailing) {
            expect(write).toThrow(RangeError);
          } else {
            write();
            model = attempt;
          }
          if (random(3) === 0) {
            const { name, results, expected } = observed[random(observed.length)] as (typeof observed)[number];
            expect(ids(results), name).toEqual(ids(expected([...model.values()])));
          }
        }
        vi.runAllTimers();

        const modified = [...model.values()].filter(({ id }) => {
          return before.has(id) && JSON.stringify(before.get(id)) !== JSON.stringify(model.get(id));
        });
        for (const state of observed) {
          const { name, results, heard, known } = state;
          const present = ids(state.expected([...model.values()]));
          expect(ids(results), name).toEqual(present);
          expect(results).toHaveLength(present.length);
          const [changes, ...more] = heard.splice(0);
          expect(more).toEqual([]);
          if (changes) {
            expect(replay(known, present, changes), name).toEqual(present);
            expect(changes.oldModifications.map((index) => known[index])).toEqual(
              changes.newModifications.map((index) => present[index]),
            );
          } else {
            expect(known).toEqual(present);
          }
          // Every record that stayed and changed is told of, as modified or as moved.
          const told = new Set([...(changes?.newModifications ?? []), ...(changes?.insertions ?? [])]);
          for (const { id } of modified.filter((trip) => present.includes(trip.id) && known.includes(trip.id))) {
            expect(told, `${name}: ${id}`).toContain(present.indexOf(id));
          }
          state.known = present;
          if (random(8) === 0) {
            expect(ids(state.idle), name).toEqual(present);
          }
        }
        for (const record of records) {
          record.removeListener(listen);
        }
      }

      database.close();
      database = openTripLog();
      const stored = database.getAll<Trip>('Trip').map(({ id, distance, startAt, vehicleId, note, route }) => {
        return { id, distance, startAt: startAt?.getTime() ?? null, vehicleId, note, route: ids(route) };
      });
      expect(stored).toEqual([...model.values()]);
    }
  });
});
