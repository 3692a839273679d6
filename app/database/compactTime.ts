/** The time form of the change resources, such as "20240305T070809Z"; nothing for an empty date. */
export function toJSON(date: Date | null | undefined): string | undefined {
  return date?.toISOString().replace('.000Z', 'Z').replace(/[:-]/g, '');
}

const digit = (text: string, place: number) => text.charCodeAt(place) - 48;
const pair = (text: string, place: number) => digit(text, place) * 10 + digit(text, place + 1);

/** Routes hold millions of them, so the digits are read one by one, which is faster than what the platform offers. */
export function fromJSON(text: string): Date {
  // "20240305T070809.120Z"
  const millis = text.length > 16 ? digit(text, 16) * 100 + pair(text, 17) : 0;
  const year = pair(text, 0) * 100 + pair(text, 2);
  return new Date(
    Date.UTC(year, pair(text, 4) - 1, pair(text, 6), pair(text, 9), pair(text, 11), pair(text, 13), millis),
  );
}
