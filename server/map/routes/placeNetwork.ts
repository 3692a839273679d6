import { ByteReader } from '../byteReader';
import { readDataFile } from '../dataFiles';
import { findLeast } from '../findLeast';
import { type Coordinate, getDistance } from '../geography';
import type { PlaceTable } from '../placeTable';
import { findAlternatives } from './alternatives';
import { type Edges, type Path, RoadGraph } from './roadGraph';
import type { RouteLine } from './routeLine';

/** How much longer roads are than the great circles between the places along them: within a town, and on a long trip. */
const TOWN_FACTOR = 1.46;
const ROAD_FACTOR = 1.08;
/** Trips up to the first length stay in a town; from the second on, in metres, most of the way is open road. */
const TOWN_TRIP = 4000;
const LONG_TRIP = 20_000;
/** Who has to go so far, in metres, to a place nearby goes round a lake or a bay. */
const FAR_ROUND = 10_000;
/** How far from a place a trip may begin; the next ring is searched when the one before is empty. */
const RINGS = [5000, 20_000, 80_000];

/** Guesses routes where no streets are known: from place to neighbouring place. */
export class PlaceNetwork {
  static async load(places: PlaceTable): Promise<PlaceNetwork> {
    const reader = new ByteReader(await readDataFile('geonames/links.bin.gz'));
    const edges: Edges = { from: [], to: [], cost: [] };
    for (let from = 0; reader.hasMore(); ) {
      from += reader.readNumber();
      const to = from + reader.readNumber();
      edges.from.push(from);
      edges.to.push(to);
      edges.cost.push(getDistance(places.getCoordinate(from), places.getCoordinate(to)));
    }
    return new PlaceNetwork(places, new RoadGraph(places, edges, 1));
  }

  private constructor(
    private readonly places: PlaceTable,
    private readonly graph: RoadGraph,
  ) {}

  /** None where no land joins the two. */
  findRoutes(from: Coordinate, to: Coordinate, count: number): RouteLine[] {
    const start = this.findNearest(from);
    const end = this.findNearest(to);
    if (start === undefined || end === undefined) {
      return [];
    }
    const isInTown = getDistance(from, to) < TOWN_TRIP;
    return findAlternatives(this.graph, start, end, isInTown ? 1 : count).map((path) => {
      const isStraight = isInTown && path.cost < FAR_ROUND;
      const points = isStraight ? [from, to] : leaveOutDetours([from, ...this.getPoints(path), to]);
      return { points, ...measureRoad(points), summary: this.summarize(path, from, to) };
    });
  }

  private getPoints({ nodes }: Path): Coordinate[] {
    return nodes.map((node) => this.places.getCoordinate(node));
  }

  private findNearest(position: Coordinate): number | undefined {
    for (const ring of RINGS) {
      const nearest = findLeast(this.places.listNear(position, ring), (i) =>
        getDistance(this.places.getCoordinate(i), position),
      );
      if (nearest !== undefined) {
        return nearest;
      }
    }
    return undefined;
  }

  /** The largest places on the way, in its order. */
  private summarize({ nodes }: Path, from: Coordinate, to: Coordinate): string {
    const margin = getDistance(from, to) / 6;
    return nodes
      .filter((node) => [from, to].every((end) => getDistance(this.places.getCoordinate(node), end) > margin))
      .sort((a, b) => this.places.getPeople(b) - this.places.getPeople(a))
      .slice(0, 2)
      .sort((a, b) => nodes.indexOf(a) - nodes.indexOf(b))
      .map((node) => this.places.getPlace(node).name)
      .join(', ');
  }
}

/** What a trip along these points takes on roads. */
export function measureRoad(points: readonly Coordinate[]): Pick<RouteLine, 'metres' | 'seconds'> {
  const straight = points.reduce((sum, point, i) => sum + getDistance(points[i - 1] ?? point, point), 0);
  const openShare = Math.max(0, Math.min(1, (straight - TOWN_TRIP) / (LONG_TRIP - TOWN_TRIP)));
  const metres = straight * (TOWN_FACTOR + (ROAD_FACTOR - TOWN_FACTOR) * openShare);
  // Short trips stay on small roads, long ones use motorways.
  const speedKmh = 35 + 60 * (1 - Math.exp(-metres / 40_000));
  return { metres, seconds: (metres * 3.6) / speedKmh };
}

/** The places at both ends may lie behind the one who starts there. */
function leaveOutDetours(points: readonly Coordinate[]): Coordinate[] {
  const isDetour = (a?: Coordinate, b?: Coordinate, c?: Coordinate) =>
    a && b && c && getDistance(a, b) + getDistance(b, c) > 1.2 * getDistance(a, c);
  const kept = [...points];
  if (isDetour(kept[0], kept[1], kept[2])) {
    kept.splice(1, 1);
  }
  if (isDetour(kept.at(-3), kept.at(-2), kept.at(-1))) {
    kept.splice(-2, 1);
  }
  return kept;
}
