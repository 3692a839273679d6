/** A name from a schema as SQL text. */
export function quote(name: string): string {
  return `"${name.replaceAll('"', '""')}"`;
}
