import findTimeZone from '@photostructure/tz-lookup';
import { getBounds } from '../app/localization/countries';

const DAY_MILLIS = 86_400_000;

interface Whereabouts {
  lat?: unknown;
  lon?: unknown;
  countryId: string;
}

/** When trips happened by the clocks of the place where they began. */
export class LocalTimes {
  private readonly zones = new Map<string, Zone>();

  /** Such as "2026-05-31T14:05". */
  get(moment: string, whereabouts: Whereabouts): string {
    const time = Date.parse(moment);
    return new Date(time + this.getZone(whereabouts).getOffset(time)).toISOString().slice(0, 16);
  }

  /** What the clocks showed beside those of Greenwich, such as "UTC+2". */
  getOffsetName(moment: string, whereabouts: Whereabouts): string {
    const minutes = this.getZone(whereabouts).getOffset(Date.parse(moment)) / 60_000;
    const hours = Math.floor(Math.abs(minutes) / 60);
    const rest = Math.abs(minutes) % 60;
    return minutes ? `UTC${minutes < 0 ? '-' : '+'}${hours}${rest ? `:${rest}` : ''}` : 'UTC';
  }

  private getZone(whereabouts: Whereabouts): Zone {
    const name = getTimeZone(whereabouts);
    let zone = this.zones.get(name);
    if (!zone) {
      zone = new Zone(name);
      this.zones.set(name, zone);
    }
    return zone;
  }
}

class Zone {
  private readonly format: Intl.DateTimeFormat;
  /** By the number of the UTC day, unless the clocks change within it. */
  private readonly offsets = new Map<number, number | undefined>();

  constructor(timeZone: string) {
    this.format = createFormat(timeZone);
  }

  getOffset(time: number): number {
    const day = Math.floor(time / DAY_MILLIS);
    if (!this.offsets.has(day)) {
      const offset = this.readOffset(day * DAY_MILLIS);
      this.offsets.set(day, offset === this.readOffset((day + 1) * DAY_MILLIS) ? offset : undefined);
    }
    return this.offsets.get(day) ?? this.readOffset(time);
  }

  /** Asking the platform takes many times longer than remembering. */
  private readOffset(time: number): number {
    const [, sign, hours = 0, minutes = 0] = /GMT([+-])(\d+):(\d+)/.exec(this.format.format(time)) ?? [];
    return (sign === '-' ? -1 : 1) * (Number(hours) * 60 + Number(minutes)) * 60_000;
  }
}

function createFormat(timeZone: string): Intl.DateTimeFormat {
  try {
    return new Intl.DateTimeFormat('en', { timeZone, timeZoneName: 'longOffset' });
  } catch {
    // A zone that is younger than this version of Node.
    return createFormat('UTC');
  }
}

function getTimeZone({ lat, lon, countryId }: Whereabouts): string {
  if (typeof lat === 'number' && typeof lon === 'number' && Math.abs(lat) <= 90 && Math.abs(lon) <= 180) {
    return findTimeZone(lat, lon);
  }
  const bounds = getBounds(countryId);
  if (!bounds) {
    return 'UTC';
  }
  // A country with several zones has that of its middle, which may lie beyond the 180th meridian.
  const { ne, sw } = bounds;
  const middle = (sw.lon + ne.lon + (ne.lon < sw.lon ? 360 : 0)) / 2;
  return findTimeZone((ne.lat + sw.lat) / 2, middle > 180 ? middle - 360 : middle);
}

const times = new LocalTimes();

export function getToday(countryId: string): string {
  return times.get(new Date().toISOString(), { countryId }).slice(0, 10);
}

export function addDays(day: string, count: number): string {
  return new Date(Date.parse(day) + count * DAY_MILLIS).toISOString().slice(0, 10);
}

/** None is the 31st of February. */
export function isDay(text: unknown): text is string {
  return (
    typeof text === 'string' &&
    /^\d{4}-\d\d-\d\d$/.test(text) &&
    !Number.isNaN(Date.parse(text)) &&
    addDays(text, 0) === text
  );
}
