/** The time form of the change resources, such as "20240305T070809Z"; nothing for an empty date. */
export function toJSON(date: Date | null | undefined): string | undefined {
  return date?.toISOString().replace('.000Z', 'Z').replace(/[:-]/g, '');
}

/** Routes hold millions of them, so the digits are read one by one, which is faster than what the platform offers. */
export function fromJSON(text: string): Date {
  const digit = (place: number) => text.charCodeAt(place) - 48;
  const pair = (place: number) => digit(place) * 10 + digit(place + 1);
  // "20240305T070809.120Z"
  const millis = text.length > 16 ? digit(16) * 100 + pair(17) : 0;
  return new Date(Date.UTC(pair(0) * 100 + pair(2), pair(4) - 1, pair(6), pair(9), pair(11), pair(13), millis));
}
