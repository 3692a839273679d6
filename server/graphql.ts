import type { FastifyInstance } from 'fastify';
import {
  buildSchema,
  GraphQLError,
  type GraphQLFieldResolver,
  type GraphQLSchema,
  graphql,
  isObjectType,
} from 'graphql';
import type { Sessions } from './accounts/sessions';

export interface GraphqlContext {
  /** The address by which this client reached the server, without a final "/". */
  baseAddress: string;
  /** Who is asking; `requireUserId` refuses strangers. */
  userId?: string;
}

export function requireUserId({ userId }: GraphqlContext): string {
  if (!userId) {
    throw new GraphQLError('Sign in first.', { extensions: { code: 'AUTHENTICATION_ERROR' } });
  }
  return userId;
}

type Resolver = (args: never, context: GraphqlContext) => unknown;

/** What one subject adds to the schema: its types, and the fields of `Query` and `Mutation` that answer for it. */
export interface GraphqlPart {
  types?: string;
  queries?: string;
  mutations?: string;
  resolvers: Record<string, Resolver>;
  /**
   * Fields that have to be worked out, by the name of their type. With them a subject adds to the type of another, such
   * as "extend type User { … }".
   */
  fields?: Record<string, Record<string, GraphQLFieldResolver<never, GraphqlContext>>>;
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

export function serveGraphql(server: FastifyInstance, sessions: Sessions, parts: GraphqlPart[]): void {
  const schema = joinSchema(parts);
  const rootValue = Object.assign({}, ...parts.map((part) => part.resolvers));

  server.post<{ Body: GraphqlRequest }>('/jv-services/graphql', { schema: { body: BODY } }, (request) =>
    graphql({
      schema,
      rootValue,
      source: request.body.query,
      variableValues: request.body.variables,
      operationName: request.body.operationName,
      contextValue: {
        baseAddress: `${request.protocol}://${request.host}`,
        userId: sessions.findUserId(request.headers.authorization),
      } satisfies GraphqlContext,
    }),
  );
}

function joinSchema(parts: GraphqlPart[]): GraphQLSchema {
  const join = (texts: (string | undefined)[]) => texts.filter(Boolean).join('\n');
  const mutations = join(parts.map((part) => part.mutations));
  const schema = buildSchema(
    join([
      ...parts.map((part) => part.types),
      `type Query { ${join(parts.map((part) => part.queries))} }`,
      mutations && `type Mutation { ${mutations} }`,
    ]),
  );
  for (const [typeName, fields] of parts.flatMap((part) => Object.entries(part.fields ?? {}))) {
    const type = schema.getType(typeName);
    for (const [name, resolve] of Object.entries(fields)) {
      const field = isObjectType(type) ? type.getFields()[name] : undefined;
      if (!field) {
        throw new Error(`The schema has no field ${typeName}.${name}`);
      }
      field.resolve = resolve as GraphQLFieldResolver<unknown, GraphqlContext>;
    }
  }
  return schema;
}
