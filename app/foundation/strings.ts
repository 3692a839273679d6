/** However many there are. */
export function removeLeadingSlash(path: string): string {
  return path.replace(/^\/+/, '');
}

/** The text before the first `separator`, or all of it. */
export function substringUntil(text: string, separator: string): string {
  return text.split(separator, 1)[0] ?? text;
}

/** The texts as a list inside a GraphQL document. An empty list holds one empty text. */
export function getStringArrayAsGraphQLQueryString(texts: readonly string[]): string {
  return JSON.stringify(texts.length > 0 ? texts : ['']);
}

export function pluralize(count: number, singular: string, plural: string, template = '{count} {text}'): string {
  const text = count === 1 ? singular : plural;
  return template.replace('{count}', () => String(count)).replace('{text}', () => text);
}

export function capitalizeFirstLetterOfString(text: string): string {
  return text.charAt(0).toUpperCase() + text.slice(1);
}
