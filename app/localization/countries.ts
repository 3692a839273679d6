import { CountryTable } from './countryTable';
import { FormerCurrencyTable } from './formerCurrencyTable';

export type DistanceUnit = 'km' | 'mi';

/** Degrees, north and east positive. A box across the 180th meridian has an `ne.lon` smaller than its `sw.lon`. */
interface CountryBounds {
  ne: { lat: number; lon: number };
  sw: { lat: number; lon: number };
}

interface Country {
  id: string;
  name: string;
  distanceUnit: DistanceUnit;
  currency: string;
  boundingBox: CountryBounds;
}

interface CountryIndex {
  byId: Map<string, Country>;
  byName: Map<string, Country>;
}

// Lists ask for each of their rows, so the table is indexed, at the first question.
let index: CountryIndex | undefined;

export function getDistanceUnit(countryId: string): DistanceUnit | undefined {
  return getCountry(countryId)?.distanceUnit;
}

/** The ISO 4217 code of the country's currency, in capitals: that of today, or that of a day such as "2025-12-31". */
export function getCurrencyId(countryId: string, time?: string | Date | null): string | undefined {
  const country = getCountry(countryId);
  const [, firstDay = '', formerId] = findFormerCurrency(country?.id) ?? [];
  return formerId && time && isBefore(time, firstDay) ? formerId : country?.currency;
}

export const findFormerCurrency = (countryId?: string) => FormerCurrencyTable.find(([id]) => id === countryId);

const isBefore = (time: string | Date, day: string) =>
  typeof time === 'string' ? time < day : time < new Date(`${day}T00:00`);

export function getBounds(countryId: string): CountryBounds | undefined {
  return getCountry(countryId)?.boundingBox;
}

export function getCountryDataSlim(countryId: string): { id: string; name: string } | undefined {
  const country = getCountry(countryId);
  return country && { id: country.id, name: country.name };
}

/** In order of their English names. */
export function getAllCountries(): { id: string; name: string }[] {
  return CountryTable.map(([id, name]) => ({ id, name }));
}

/** By the English name, in any case. */
export function getCountryIdFromName(name: string): string | undefined {
  return getIndex().byName.get(name.toLowerCase())?.id;
}

function getCountry(id: string): Country | undefined {
  return getIndex().byId.get(id.toLowerCase());
}

function getIndex(): CountryIndex {
  index ??= buildIndex();
  return index;
}

function buildIndex(): CountryIndex {
  const countries = CountryTable.map(([id, name, distanceUnit, currency, [north, east, south, west]]) => ({
    id,
    name,
    distanceUnit,
    currency,
    boundingBox: { ne: { lat: north, lon: east }, sw: { lat: south, lon: west } },
  }));
  return {
    byId: new Map(countries.map((country) => [country.id.toLowerCase(), country])),
    byName: new Map(countries.map((country) => [country.name.toLowerCase(), country])),
  };
}
