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
    return {
      resourcesForIdReassignment: groupByType(owners.filter(({ owner }) => owner !== undefined && owner !== userId)),
      resourcesForRetransmission: groupByType(owners.filter(({ owner }) => owner === undefined)),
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

function groupByType(records: readonly { type: string; id: string }[]): { items: Item[] } {
  const groups = new Map<string, Item>();
  for (const { type, id } of records) {
    const group = groups.get(type);
    if (group) {
      group.data.push({ id });
    } else {
      groups.set(type, { type, data: [{ id }] });
    }
  }
  return { items: [...groups.values()] };
}
