import type { GraphqlContext, GraphqlPart } from '../graphql';

/** The type that the other subjects extend with what they know of a user; its value is `{ id }`. */
export function currentUser(): GraphqlPart {
  return {
    types: 'type User { id: ID! }',
    queries: 'currentUser: User',
    resolvers: {
      currentUser: (_: unknown, { userId }: GraphqlContext) => (userId ? { id: userId } : null),
    },
  };
}
