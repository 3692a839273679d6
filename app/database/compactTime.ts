/** The time form of the change resources, such as "20240305T070809Z"; nothing for an empty date. */
export function toJSON(date: Date | null | undefined): string | undefined {
  return date?.toISOString().replace('.000Z', 'Z').replace(/[:-]/g, '');
}
