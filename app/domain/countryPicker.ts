import { getAllCountries } from '../localization/countries';
import { processState } from '../platform/processState';

/** A country as the country picker lists it. */
export interface CountryPickerEntry {
  /** The two-letter code, in capitals. */
  cca2: string;
  name: string;
}

const memory = processState(() => ({ entries: new Map<string, CountryPickerEntry>() }));

/** Call this when the app starts: the functions below find no country before it has run. */
export async function cacheCountryData(): Promise<void> {
  if (memory.entries.size === 0) {
    memory.entries = new Map(getAllCountries().map(({ id, name }) => [id, { cca2: id, name }]));
  }
}

export function getCountryDataFromCountryId(id: string): CountryPickerEntry | undefined {
  return memory.entries.get(id);
}

/** Returns the United States if the country is unknown, because some phones have a language without a country. */
export function getCountryNameFromCountryIdWithFallback(countryId?: string | null) {
  const country = countryId ? getCountryDataFromCountryId(countryId) : undefined;
  return country
    ? { countryId: country.cca2, countryName: country.name }
    : { countryId: 'US', countryName: 'United States' };
}
