import type { ServerDatabase } from '../database';
import { RefusedError } from '../failures';
import { type GraphqlContext, type GraphqlPart, requireUserId } from '../graphql';
import { SyncMarks } from './syncMarks';

interface Item {
  type: string;
  data: { id: string }[];
}

interface Input {
  syncConsistencyCheckId: string;
  allAppResources: { items: Item[] };
}

/** Compares what a phone holds with the log: what is missing has to come again, what others own under a new id. */
export function consistencyCheck(database: ServerDatabase): GraphqlPart {
  const marks = new SyncMarks(database);
  const findOwner = database
    .prepare<[string, string], string>('SELECT user_id FROM record WHERE type = ? AND id = ?')
    .pluck();

  const compare = ({ input }: { input: Input }, context: GraphqlContext) => {
    const userId = requireUserId(context);
    const { syncConsistencyCheckId, allAppResources } = input;
    if (!marks.hasCheck(userId, syncConsistencyCheckId)) {
      throw new RefusedError(404, 'There is no such consistency check.');
    }
    const owners = allAppResources.items.flatMap(({ type, data }) =>
      data.map(({ id }) => ({ type, id, owner: findOwner.get(type, id) })),
    );
    const group = (records: typeof owners) => ({
      items: Array.from(new Set(records.map(({ type }) => type)), (type) => ({
        type,
        data: records.filter((record) => record.type === type).map(({ id }) => ({ id })),
      })),
    });
    return {
      resourcesForIdReassignment: group(owners.filter(({ owner }) => owner !== undefined && owner !== userId)),
      resourcesForRetransmission: group(owners.filter(({ owner }) => owner === undefined)),
    };
  };

  return {
    types: `
      input ItemsAttributes { items: [ItemAttributes!]! }
      input ItemAttributes { type: String! data: [ItemIdAttributes!]! }
      input ItemIdAttributes { id: ID! }
      input SyncConsistencyCheckUpdateInput { syncConsistencyCheckId: ID! allAppResources: ItemsAttributes! }
      type Items { items: [Item!]! }
      type Item { type: String! data: [ItemId!]! }
      type ItemId { id: ID! }
      type SyncConsistencyCheckUpdatePayload {
        resourcesForIdReassignment: Items!
        resourcesForRetransmission: Items!
      }`,
    mutations:
      'syncConsistencyCheckUpdate(input: SyncConsistencyCheckUpdateInput!): SyncConsistencyCheckUpdatePayload!',
    resolvers: { syncConsistencyCheckUpdate: compare },
  };
}
