/** The time form of the change resources, such as "20240305T070809Z"; nothing for an empty date. */
export function toJSON(date: Date | null | undefined): string | undefined {
  return date?.toISOString().replace('.000Z', 'Z').replace(/[:-]/g, '');
}

export function fromJSON(text: string): Date {
  return new Date(text.replace(/^(\d{4})(\d\d)(\d\d)T(\d\d)(\d\d)(\d\d)/, '$1-$2-$3T$4:$5:$6'));
}
