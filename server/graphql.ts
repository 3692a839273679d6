import type { FastifyInstance } from 'fastify';
import { buildSchema, type GraphQLSchema, graphql } from 'graphql';

export interface GraphqlContext {
  /** The address by which this client reached the server, without a final "/". */
  baseAddress: string;
}

type Resolver = (args: never, context: GraphqlContext) => unknown;

/** What one subject adds to the schema: its types, and the fields of `Query` and `Mutation` that answer for it. */
export interface GraphqlPart {
  types?: string;
  queries?: string;
  mutations?: string;
  resolvers: Record<string, Resolver>;
}

interface GraphqlRequest {
  query: string;
  variables?: Record<string, unknown> | null;
  operationName?: string | null;
}

const BODY = {
  type: 'object',
  required: ['query'],
  properties: {
    query: { type: 'string' },
    variables: { type: ['object', 'null'] },
    operationName: { type: ['string', 'null'] },
  },
};

export function serveGraphql(server: FastifyInstance, parts: GraphqlPart[]): void {
  const schema = joinSchema(parts);
  const rootValue = Object.assign({}, ...parts.map((part) => part.resolvers));

  server.post<{ Body: GraphqlRequest }>('/jv-services/graphql', { schema: { body: BODY } }, (request) =>
    graphql({
      schema,
      rootValue,
      source: request.body.query,
      variableValues: request.body.variables,
      operationName: request.body.operationName,
      contextValue: { baseAddress: `${request.protocol}://${request.host}` } satisfies GraphqlContext,
    }),
  );
}

function joinSchema(parts: GraphqlPart[]): GraphQLSchema {
  const join = (texts: (string | undefined)[]) => texts.filter(Boolean).join('\n');
  const mutations = join(parts.map((part) => part.mutations));
  return buildSchema(
    join([
      ...parts.map((part) => part.types),
      `type Query { ${join(parts.map((part) => part.queries))} }`,
      mutations && `type Mutation { ${mutations} }`,
    ]),
  );
}
