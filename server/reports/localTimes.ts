const DAY_MILLIS = 86_400_000;

/** Where most people live, in countries with several zones whose first by name is another. */
const MAIN_ZONES: Readonly<Record<string, string>> = {
  AU: 'Australia/Sydney',
  BR: 'America/Sao_Paulo',
  CA: 'America/Toronto',
  CL: 'America/Santiago',
  ES: 'Europe/Madrid',
  MX: 'America/Mexico_City',
  PT: 'Europe/Lisbon',
  RU: 'Europe/Moscow',
  US: 'America/New_York',
};

/** The zone of an account whose person has chosen none. */
export function getDefaultTimeZone(countryId: string): string {
  try {
    const { timeZones } = new Intl.Locale(`und-${countryId}`) as Intl.Locale & { timeZones?: string[] };
    return MAIN_ZONES[countryId] ?? timeZones?.[0] ?? 'UTC';
  } catch {
    return 'UTC';
  }
}

export function isTimeZone(name: string): boolean {
  return Intl.supportedValuesOf('timeZone').includes(name) || name === 'UTC';
}

/** When trips happened by the clocks of the place where their person lives. */
export class LocalTimes {
  private readonly format: Intl.DateTimeFormat;
  /** By the number of the UTC day, unless the clocks change within it. */
  private readonly offsets = new Map<number, number | undefined>();

  constructor(timeZone: string) {
    this.format = new Intl.DateTimeFormat('en', { timeZone, timeZoneName: 'longOffset' });
  }

  /** The moment at which a day such as "2026-05-31" begins, in the form in which moments are stored. */
  getStart(day: string): string {
    const midnight = Date.parse(day);
    // The clocks may change between the two midnights.
    const guess = midnight - this.readOffset(midnight);
    return new Date(midnight - this.readOffset(guess)).toISOString();
  }

  /** Such as "2026-05-31T14:05". */
  toLocal(moment: string): string {
    const time = Date.parse(moment);
    return new Date(time + this.getOffset(time)).toISOString().slice(0, 16);
  }

  private getOffset(time: number): number {
    const day = Math.floor(time / DAY_MILLIS);
    if (!this.offsets.has(day)) {
      const offset = this.readOffset(day * DAY_MILLIS);
      this.offsets.set(day, offset === this.readOffset((day + 1) * DAY_MILLIS) ? offset : undefined);
    }
    return this.offsets.get(day) ?? this.readOffset(time);
  }

  /** Asking the platform takes many times longer than remembering. */
  private readOffset(time: number): number {
    const [, sign, hours = 0, minutes = 0, seconds = 0] =
      /GMT([+-])(\d+):(\d+)(?::(\d+))?/.exec(this.format.format(time)) ?? [];
    return (sign === '-' ? -1 : 1) * (Number(hours) * 3600 + Number(minutes) * 60 + Number(seconds)) * 1000;
  }
}

export function addDays(day: string, count: number): string {
  return new Date(Date.parse(day) + count * DAY_MILLIS).toISOString().slice(0, 10);
}
