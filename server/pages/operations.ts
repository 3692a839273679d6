import type { GraphqlPart } from '../graphql';

/** Runs one of the app's GraphQL operations for a page, so that pages and the app follow the same rules. */
export type RunOperation = <Result = unknown>(userId: string, name: string, args: object) => Result;

export function createOperationRunner(parts: readonly GraphqlPart[]): RunOperation {
  const resolvers: GraphqlPart['resolvers'] = Object.assign({}, ...parts.map((part) => part.resolvers));
  return (userId, name, args) => {
    const resolve = resolvers[name];
    if (!resolve) {
      throw new Error(`There is no operation ${name}`);
    }
    return resolve(args as never, { userId, baseAddress: '', clientNetwork: '', clientLocale: '' }) as never;
  };
}
