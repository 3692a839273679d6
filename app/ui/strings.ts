/** The text before the first `separator`, or all of it. */
export function substringUntil(text: string, separator: string): string {
  return text.split(separator, 1)[0] ?? text;
}

/** Joins a translated sentence and the link that follows it. */
export const SINGLE_SPACE = ' ';

/** The texts as a list inside a GraphQL document. An empty list holds one empty text. */
export function getStringArrayAsGraphQLQueryString(texts: readonly string[]): string {
  return JSON.stringify(texts.length > 0 ? texts : ['']);
}
