/** The form in which GraphQL answers lists of records. */
export function toConnection<T>(nodes: readonly T[]): { edges: { node: T }[] } {
  return { edges: nodes.map((node) => ({ node })) };
}
