import { getUser } from '../database/user';
import { logError } from '../foundation/log';
import { processState } from '../platform/processState';
import { createUuid } from '../platform/uuid';
import { GraphqlClient, type GraphqlResponse } from '../requests/graphqlClient';
import { StateHolder } from '../sync/stateHolder';

// Vehicles are created and changed at the server; the phone learns of it with the next sync.

export interface VehicleType {
  id: number;
  name: string;
}

interface VehicleTypeConnection {
  edges: { node: { id: string; name: string } }[];
}
interface Country {
  id: string;
  vehicleTypes: VehicleTypeConnection;
}
export interface CountryVehicleTypes {
  countries?: { edges: { node: Country }[] };
}
interface CurrentUserVehicleTypes {
  currentUser?: { country?: Country | null } | null;
}
interface VehiclePayload {
  vehicle?: { id: string } | null;
}

const CountryVehicleTypesQuery = `
  query CountryVehicleTypesQuery {
    currentUser { id country { id } }
    countries { edges { node { id name vehicleTypes { edges { node { id name } } } } } }
    odometerUsages { id name default }
  }`;

const VehicleTypesQuery = `
  query VehicleTypesQuery {
    currentUser { id name country { id name vehicleTypes { edges { node { id name } } } } }
  }`;

const VehicleCreate = `
  mutation VehicleCreate(
    $id: ID, $name: String!, $licensePlate: String, $countryId: String!, $vehicleTypeId: ID!, $odometerUsage: String!
  ) {
    vehicleCreate(
      input: {
        id: $id
        attributes: {
          name: $name, licensePlate: $licensePlate, countryId: $countryId, vehicleTypeId: $vehicleTypeId,
          odometerUsage: $odometerUsage
        }
      }
    ) { vehicle { id } }
  }`;

const VehicleUpdateMutation = `
  mutation VehicleUpdateMutation($id: ID!, $vehicleName: String, $vehicleTypeId: ID) {
    vehicleUpdate(input: { id: $id, attributes: { name: $vehicleName, vehicleTypeId: $vehicleTypeId } }) {
      vehicle { id }
    }
  }`;

/** A car, in every country. */
const DEFAULT_VEHICLE_TYPE = 1;

const memory = processState(() => ({
  /** The same for everybody, so it outlives a logout. */
  vehicleTypes: new Map<string, VehicleType[]>(),
  /**
   * The ids of vehicles, by their values, of which nobody knows whether the server made them: asked again with the same
   * id, it makes no second one.
   */
  unansweredIds: new Map<string, string>(),
}));

/** Gives the new vehicle's id. Throws the error's text, which may be empty. */
export async function createVehicle(
  name: string,
  licensePlate: string | undefined,
  countryId: string,
  vehicleTypeId: number,
  odometerUsage: string,
): Promise<string | undefined> {
  const values = { name, licensePlate, countryId, vehicleTypeId, odometerUsage };
  const key = JSON.stringify([getUser()?.id, values]);
  const id = memory.unansweredIds.get(key) ?? createUuid();
  memory.unansweredIds.set(key, id);
  const response = await GraphqlClient.mutate<{ vehicleCreate?: VehiclePayload | null }>('vehicleCreateMutation', {
    mutation: VehicleCreate,
    variables: { id, ...values },
  });
  const vehicle = getData(response)?.vehicleCreate?.vehicle;
  memory.unansweredIds.delete(key);
  return vehicle?.id;
}

/** Never throws: the caller looks at `error`. */
export function updateVehicle(
  id: string,
  vehicleName?: string,
  vehicleTypeId?: number,
): Promise<GraphqlResponse<{ vehicleUpdate?: VehiclePayload | null }>> {
  return GraphqlClient.mutate('vehicleNameAndTypeMutation', {
    mutation: VehicleUpdateMutation,
    variables: { id, vehicleName, vehicleTypeId },
  });
}

/** Those of the signed-in person's country. Throws the error's text. */
export async function getVehicleTypeData(): Promise<VehicleType[] | undefined> {
  const data = getData(
    await GraphqlClient.query<CurrentUserVehicleTypes>('VehicleTypesQuery', { query: VehicleTypesQuery }),
  );
  return data && toVehicleTypes(data.currentUser?.country?.vehicleTypes);
}

/** Throws the error's text. */
export async function fetchVehicleTypesInCountries(): Promise<CountryVehicleTypes | undefined> {
  return getData(
    await GraphqlClient.query<CountryVehicleTypes>('CountryVehicleTypesQuery', { query: CountryVehicleTypesQuery }),
  );
}

export function processCountryVehicleTypes({ countries }: CountryVehicleTypes): Map<string, VehicleType[]> {
  return new Map(countries?.edges.map(({ node }) => [node.id, toVehicleTypes(node.vehicleTypes)]));
}

/** Never throws. Asks the server once, and again after a failure. */
export async function getVehicleTypesFromCountry(countryId: string): Promise<VehicleType[] | undefined> {
  try {
    if (memory.vehicleTypes.size === 0) {
      memory.vehicleTypes = processCountryVehicleTypes((await fetchVehicleTypesInCountries()) ?? {});
    }
    return memory.vehicleTypes.get(countryId);
  } catch (error) {
    logError(error, 'getVehicleTypesFromCountry');
    return undefined;
  }
}

/** That of the current vehicle. */
export function getDefaultVehicleTypeEntity(vehicleTypes: readonly VehicleType[]): VehicleType | undefined {
  const chosenId = StateHolder.getCurrentVehicle()?.vehicleTypeId || DEFAULT_VEHICLE_TYPE;
  return vehicleTypes.find(({ id }) => id === chosenId);
}

function toVehicleTypes(connection?: VehicleTypeConnection): VehicleType[] {
  return connection?.edges.map(({ node: { id, name } }) => ({ id: Number.parseInt(id, 10), name })) ?? [];
}

function getData<Data>({ data, error }: GraphqlResponse<Data>): Data | undefined {
  if (error) {
    throw error.message ?? '';
  }
  return data;
}
