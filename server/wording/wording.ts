import { getDateLocale, getLanguage } from '../../app/localization/dateLocale';
import { da } from '../../app/localization/tables/da';
import { de } from '../../app/localization/tables/de';
import { en } from '../../app/localization/tables/en';
import { fi } from '../../app/localization/tables/fi';
import { fr } from '../../app/localization/tables/fr';
import { nl } from '../../app/localization/tables/nl';
import { sv } from '../../app/localization/tables/sv';
import type { TextPath, TranslationTable } from '../../app/localization/translationTable';
import { serverTexts as daServer } from './da';
import { serverTexts as deServer } from './de';
import { serverTexts as enServer } from './en';
import { serverTexts as fiServer } from './fi';
import { serverTexts as frServer } from './fr';
import { serverTexts as nlServer } from './nl';
import { serverTexts as svServer } from './sv';

export type TextKey = TextPath<typeof en> | TextPath<typeof enServer>;

/** The texts that only the server has, and those of the app. A text that a language lacks reads English. */
const TABLES: Readonly<Record<string, readonly TranslationTable[]>> = {
  en: [enServer, en],
  da: [daServer, da],
  nl: [nlServer, nl],
  sv: [svServer, sv],
  fi: [fiServer, fi],
  fr: [frServer, fr],
  de: [deServer, de],
};

/** The texts, numbers and dates of pages and files, written as the app writes them for the same person. */
export class Wording {
  readonly language: string;
  private readonly tables: readonly TranslationTable[];
  private readonly dateLocale: string;
  private readonly numberFormats = new Map<string, Intl.NumberFormat>();
  private readonly dateFormats = new Map<string, Intl.DateTimeFormat>();

  /** `locale` is that of the account, often without a country. */
  constructor(locale: string, countryId: string) {
    const language = getLanguage(locale);
    this.language = TABLES[language] ? language : 'en';
    this.tables = [...(TABLES[language] ?? []), ...(TABLES.en ?? [])];
    this.dateLocale = getDateLocale(locale.includes('-') ? locale : `${locale || 'en'}-${countryId}`);
  }

  t(key: TextKey, values: Record<string, string | number> = {}): string {
    const text = this.tables.map((table) => findText(table, key)).find((found) => found !== undefined) ?? '';
    return text.replace(/\{\{(\w+)\}\}/g, (_, name) => `${values[name] ?? ''}`);
  }

  tripType(id: number): string {
    return this.t(`trip_types.name.${id}` as TextKey) || `${id}`;
  }

  /** Of thousandths, without the unit, as columns show it. */
  distance(thousandths: number): string {
    return this.number(thousandths, { minimumFractionDigits: 1, maximumFractionDigits: 1 });
  }

  amount(thousandths: number): string {
    return this.number(thousandths, { minimumFractionDigits: 2, maximumFractionDigits: 2 });
  }

  money(thousandths: number, currency: string): string {
    return this.number(thousandths, {
      style: 'currency',
      currency,
      minimumFractionDigits: 2,
      maximumFractionDigits: 2,
    });
  }

  /** All its decimals, of which some countries have four. With the currency where no other amount beside it shows it. */
  rate(amount: number, currency?: string): string {
    const style = currency && ({ style: 'currency', currency } as const);
    return this.number(amount * 1000, { ...style, minimumFractionDigits: 2, maximumFractionDigits: 4 });
  }

  /** Of a day such as "2026-05-31", or the day of a local time. */
  day(day: string, style: 'short' | 'medium' | 'long' = 'medium'): string {
    return this.getDateFormat({ dateStyle: style }).format(Date.parse(day.slice(0, 10)));
  }

  /** A whole month or year by its name. */
  period(from: string, to: string): string {
    const start = Date.parse(from);
    const end = Date.parse(to);
    const nextDay = new Date(end + 86_400_000).toISOString();
    if (from.endsWith('-01') && nextDay.slice(8, 10) === '01') {
      if (from.slice(0, 7) === to.slice(0, 7)) {
        return this.range({ month: 'long', year: 'numeric' }, start, start);
      }
      if (from.slice(5) === '01-01' && nextDay.slice(5, 10) === '01-01' && from.slice(0, 4) === to.slice(0, 4)) {
        return from.slice(0, 4);
      }
    }
    return this.range({ day: 'numeric', month: 'short', year: 'numeric' }, start, end);
  }

  private range(options: Intl.DateTimeFormatOptions, start: number, end: number): string {
    return this.getDateFormat(options).formatRange(start, end);
  }

  private getDateFormat(options: Intl.DateTimeFormatOptions): Intl.DateTimeFormat {
    return remember(
      this.dateFormats,
      options,
      () => new Intl.DateTimeFormat(this.dateLocale, { ...options, timeZone: 'UTC' }),
    );
  }

  private number(thousandths: number, options: Intl.NumberFormatOptions): string {
    const format = remember(this.numberFormats, options, () => new Intl.NumberFormat(this.language, options));
    return format.format(thousandths / 1000);
  }
}

/** Making a format costs many times more than using it, and a report uses them by the thousand. */
function remember<Format>(formats: Map<string, Format>, options: object, create: () => Format): Format {
  const key = JSON.stringify(options);
  const format = formats.get(key) ?? create();
  formats.set(key, format);
  return format;
}

function findText(table: TranslationTable, key: string): string | undefined {
  let found: TranslationTable | string | undefined = table;
  for (const name of key.split('.')) {
    found = typeof found === 'object' ? found[name] : undefined;
  }
  return typeof found === 'string' ? found : undefined;
}
