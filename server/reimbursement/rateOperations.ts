import { TripTypeId } from '../../app/database/tripCodes';
import { TRIP_TYPE_NAMES } from '../accounts/firstRecords';
import { toConnection } from '../connection';
import { RefusedError } from '../failures';
import { type GraphqlContext, type GraphqlPart, requireUserId } from '../graphql';
import { readTypeId } from '../readTypeId';
import { getStandardRates, getTaxYear, type StandardRate } from '../standardRates';
import type { Records } from '../sync/records';
import type { RateChooser } from './chooseRates';
import type { CustomRates } from './customRates';

interface RatesQuestion {
  vehicleId: string;
  organisationId: string;
  tripTypeId?: string | null;
  date?: string | null;
}

interface RateCreation {
  input: {
    organisationId: string;
    attributes: {
      amount?: number | null;
      dateMin: string;
      dateMax: string;
      vehicleTypeId: string;
      tripTypeId: string;
    };
  };
}

/** The rates for trips, for the choice among them, and those that people set themselves. */
export function rateOperations(records: Records, chooseRates: RateChooser, customRates: CustomRates): GraphqlPart {
  const describe = (rate: StandardRate) => ({
    ...rate,
    vehicleType: { id: '1', name: 'Car' },
    tripType: { id: `${rate.tripTypeId}`, label: TRIP_TYPE_NAMES[rate.tripTypeId as TripTypeId]?.[0] },
  });
  const getToday = () => new Date().toISOString().slice(0, 10);

  return {
    types: `
      scalar ISO8601Date
      type TripType { id: ID! label: String! }
      type Rate {
        id: ID!
        dateMin: ISO8601Date
        dateMax: ISO8601Date
        distanceMin: Float
        distanceMax: Float
        distanceName: String
        amount: Float!
        vehicleType: VehicleType!
        tripType: TripType!
      }
      type RateEdge { node: Rate! }
      type RateConnection { edges: [RateEdge!]! }
      extend type Organisation { rates: RateConnection! }
      extend type Country { taxYearStart: ISO8601Date! taxYearEnd: ISO8601Date! }
      input RateCreateAttributes {
        amount: Float
        dateMin: ISO8601Date!
        dateMax: ISO8601Date!
        vehicleTypeId: ID!
        tripTypeId: ID!
        countryId: ID!
      }
      input RateCreateInput { organisationId: ID! attributes: RateCreateAttributes! }
      type RateCreatePayload { rate: Rate }`,
    queries: 'rates(vehicleId: ID!, organisationId: ID!, tripTypeId: String, date: ISO8601Date): RateConnection!',
    mutations: 'rateCreate(input: RateCreateInput!): RateCreatePayload',
    resolvers: {
      rates: ({ vehicleId, organisationId, tripTypeId, date }: RatesQuestion, context: GraphqlContext) =>
        toConnection(
          chooseRates(requireUserId(context), {
            vehicleId,
            organisationId,
            tripTypeId: Number(tripTypeId ?? 1),
            date: date ? readDay(date) : getToday(),
          }).map(describe),
        ),

      rateCreate: ({ input: { organisationId, attributes } }: RateCreation, context: GraphqlContext) => {
        if (!records.get(requireUserId(context), 'organisation', organisationId)) {
          throw new RefusedError(404, 'There is no such workplace in your log.');
        }
        const { amount } = attributes;
        if (!amount || amount < 0 || amount > 1_000_000) {
          throw new RefusedError(400, 'A rate needs an amount.');
        }
        const rate = {
          tripTypeId: readTypeId(attributes.tripTypeId),
          dateMin: readDay(attributes.dateMin),
          dateMax: readDay(attributes.dateMax),
          amount,
        };
        const id = customRates.create({ ...rate, organisationId, vehicleTypeId: readTypeId(attributes.vehicleTypeId) });
        return { rate: describe({ ...rate, id, distanceMin: null, distanceMax: null, distanceName: null }) };
      },
    },
    fields: {
      Organisation: {
        /** What the tax office allows, whichever method the workplace has: the person chooses by it. */
        rates: (_: never, __: unknown, context: GraphqlContext) => {
          const userId = requireUserId(context);
          const { countryId } = records.get(userId, 'user', userId) ?? {};
          const types = Object.values(TripTypeId);
          return toConnection(
            types.flatMap((type) => getStandardRates(`${countryId}`, type, getToday())).map(describe),
          );
        },
      },
      Country: {
        taxYearStart: ({ id }: { id: string }) => getTaxYear(id, getToday()).start,
        taxYearEnd: ({ id }: { id: string }) => getTaxYear(id, getToday()).end,
      },
    },
  };
}

/** The day of a date, with or without a time. */
function readDay(date: string): string {
  if (typeof date !== 'string' || !/^\d{4}-\d\d-\d\d/.test(date) || Number.isNaN(Date.parse(date))) {
    throw new RefusedError(400, 'This is no date.');
  }
  return date.slice(0, 10);
}
