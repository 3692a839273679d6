import type { FastifyInstance } from 'fastify';
import { GraphQLError } from 'graphql';
import { convertDistance } from '../../app/domain/convertDistance';
import { getEncodedFromPolyline } from '../../app/domain/encodedPolylines';
import { toConnection } from '../connection';
import type { GraphqlContext, GraphqlPart } from '../graphql';
import type { Records } from '../sync/records';
import { FairTurns } from '../threads/fairTurns';
import { JobThread } from '../threads/jobThread';
import { getWording } from '../wording/getWording';
import type { Wording } from '../wording/wording';
import { translateCountry } from './countryNames';
import type { Address } from './geocoder';
import type { Coordinate } from './geography';
import type { PlaceJobs } from './placeJobs';
import type { RouteLine } from './routes/routeLine';
import type { RouteQuestion } from './routes/routePlanner';

type DistanceUnit = 'metric' | 'imperial';

interface DirectionsQuestion {
  startPosition: Coordinate;
  stopPosition: Coordinate;
  distanceUnit: DistanceUnit;
  provideRouteAlternatives: boolean;
  waypoints?: Coordinate[] | null;
  avoid?: string[] | null;
}

/** Longer than any address. */
const MAX_ADDRESS_LENGTH = 300;
const MAX_WAYPOINTS = 10;

const ROUTES_AT_ONCE = 4;

/** Looks places up beside the server's other work. */
export class PlaceThread extends JobThread<PlaceJobs> {
  private readonly turns = new FairTurns(ROUTES_AT_ONCE);

  constructor() {
    super(new URL('./placeJobs.ts', import.meta.url), 'The map');
  }

  /** Across a continent it takes a while: `asker`, a person or a network, waits for their own former routes. */
  findRoutes(asker: string, question: RouteQuestion): Promise<RouteLine[]> {
    return this.turns.run(asker, false, () => this.run('findRoutes', question));
  }
}

export function startPlaceThread(server: FastifyInstance): PlaceThread {
  const thread = new PlaceThread();
  server.addHook('onClose', () => thread.stop());
  return thread;
}

/** Addresses of positions, positions of addresses, and routes. */
export function mapQueries(thread: PlaceThread, records: Records): GraphqlPart {
  const translate = (address: Address | undefined, { userId, clientLocale }: GraphqlContext) =>
    address && translateCountry(address, getWording(records, userId, clientLocale).language);

  return {
    types: `
      enum ClientPlatformEnum { android ios }
      enum DistanceUnit { metric imperial }
      enum RouteAvoid { ferries tolls highways }
      input CoordinateAttributes { lat: Float! lon: Float! }
      type Coordinate { lat: Float! lon: Float! }
      type Address {
        city: String coordinates: Coordinate! country: String countryCode: String formattedAddress: String
        neighborhood: String postalCode: String state: String stateCode: String street: String streetAddress: String
        streetNumber: String subState: String subStateCode: String
      }
      type RouteBounds { ne: Coordinate! sw: Coordinate! }
      type Route {
        distance: Int! duration: Int! distanceFormatted: String! startLocationPos: Coordinate! endLocationPos: Coordinate!
        summary: String! bounds: RouteBounds! polyline: String!
      }
      type RouteEdge { node: Route }
      type RouteConnection { edges: [RouteEdge!]! }
      type Directions { routes: RouteConnection! }`,
    queries: `
      geocodeAddress(address: String!, platform: ClientPlatformEnum!, context: String!): Address
      geocodeCoordinate(coordinate: CoordinateAttributes!, platform: ClientPlatformEnum!, context: String!): Address
      directions(
        startPosition: CoordinateAttributes! stopPosition: CoordinateAttributes! distanceUnit: DistanceUnit!
        provideRouteAlternatives: Boolean! waypoints: [CoordinateAttributes!] avoid: [RouteAvoid!]
      ): Directions!`,
    resolvers: {
      geocodeAddress: async ({ address }: { address: string }, context: GraphqlContext) => {
        if (address.length > MAX_ADDRESS_LENGTH) {
          throw new GraphQLError('The address is too long.');
        }
        return translate(await thread.run('findAddress', address), context);
      },
      geocodeCoordinate: async ({ coordinate }: { coordinate: Coordinate }, context: GraphqlContext) =>
        translate(await thread.run('describePosition', checkPosition(coordinate)), context),
      directions: async (question: DirectionsQuestion, { userId, clientNetwork, clientLocale }: GraphqlContext) => {
        const waypoints = question.waypoints ?? [];
        if (waypoints.length > MAX_WAYPOINTS) {
          throw new GraphQLError('There are too many stops.');
        }
        const lines = await thread.findRoutes(userId ?? clientNetwork, {
          stops: [question.startPosition, ...waypoints, question.stopPosition].map(checkPosition),
          withAlternatives: question.provideRouteAlternatives,
          avoidMotorways: question.avoid?.includes('highways') ?? false,
        });
        const wording = getWording(records, userId, clientLocale);
        return { routes: toConnection(lines.map((line) => toRoute(line, question.distanceUnit, wording))) };
      },
    },
  };
}

export function checkPosition({ lat, lon }: Coordinate): Coordinate {
  if (Math.abs(lat) > 90 || Math.abs(lon) > 180) {
    throw new GraphQLError('There is no such position.');
  }
  return { lat, lon };
}

/** The distance is in thousandths of the unit in which the person counts. */
export function toRoute({ points, metres, seconds, summary }: RouteLine, unit: DistanceUnit, wording: Wording) {
  const counted = unit === 'imperial' ? 'mi' : 'km';
  const distance = convertDistance(metres, 'km', counted);
  const lats = points.map((point) => point.lat);
  const lons = points.map((point) => point.lon);
  return {
    distance,
    duration: Math.round(seconds),
    distanceFormatted: `${wording.distance(distance)} ${counted}`,
    startLocationPos: points[0],
    endLocationPos: points.at(-1),
    summary,
    bounds: {
      ne: { lat: Math.max(...lats), lon: Math.max(...lons) },
      sw: { lat: Math.min(...lats), lon: Math.min(...lons) },
    },
    polyline: getEncodedFromPolyline(points.map(({ lat, lon }) => ({ latitude: lat, longitude: lon }))),
  };
}
