import { getAllCountries, getCountryDataSlim } from '../../app/localization/countries';
import { toConnection } from '../connection';
import { RefusedError } from '../failures';
import { type GraphqlContext, type GraphqlPart, requireUserId } from '../graphql';
import type { Records } from '../sync/records';
import { getWording } from '../wording/getWording';
import type { Accounts } from './accounts';
import { describeCountry } from './describeCountry';
import { getVehicleDefaults } from './firstRecords';

interface UserUpdate {
  input: { attributes: { countryId: string } };
}

export function countryOperations(accounts: Accounts, records: Records): GraphqlPart {
  return {
    types: `
      type User {
        id: ID!
        name: String!
        address: String
        createdAt: String
        country: Country
        accountSetupSteps: AccountSetupSteps!
      }
      type AccountSetupSteps { mobile: MobileSetupSteps! }
      type MobileSetupSteps { vehicle: Boolean! rates: Boolean! }
      type Country {
        id: ID!
        name: String!
        distanceUnit: String!
        currencyFormat: CurrencyFormat!
        vehicleTypes: VehicleTypeConnection!
      }
      type CurrencyFormat { symbol: String! }
      type VehicleType { id: ID! name: String! }
      type VehicleTypeEdge { node: VehicleType! }
      type VehicleTypeConnection { edges: [VehicleTypeEdge!]! }
      type CountryEdge { node: Country! }
      type CountryConnection { edges: [CountryEdge!]! }
      input UserUpdateAttributes { countryId: String! }
      input UserUpdateInput { attributes: UserUpdateAttributes! }
      type UserUpdatePayload { user: User }`,
    queries: `
      currentUser: User
      countries: CountryConnection!`,
    mutations: 'userUpdate(input: UserUpdateInput!): UserUpdatePayload',
    resolvers: {
      currentUser: (_: unknown, { userId }: GraphqlContext) => (userId ? accounts.describe(userId) : null),
      countries: (_: unknown, { userId }: GraphqlContext) => {
        const wording = getWording(records, userId);
        return toConnection(getAllCountries().map(({ id }) => describeCountry(id, wording)));
      },

      userUpdate: ({ input }: UserUpdate, context: GraphqlContext) => {
        const userId = requireUserId(context);
        const countryId = getCountryDataSlim(input.attributes.countryId)?.id;
        if (!countryId) {
          throw new RefusedError(400, 'There is no such country.');
        }
        records.update(userId, 'user', userId, { countryId });
        // Who is still setting up the log has just corrected a guess, which the first vehicle follows.
        if (!records.hasAny(userId, 'trip')) {
          for (const { id } of records.getAll(userId, 'vehicle')) {
            const { tripTypes } = getVehicleDefaults(countryId);
            records.update(userId, 'vehicle', id, { countryId, tripTypes });
          }
        }
        return { user: accounts.describe(userId) };
      },
    },
  };
}
