import { joinAddress } from '../domain/addressTexts';
import { t } from '../localization/translations';
import type { TripListLocation } from './tripDetails';

/** How a card tells a place: a second line only where there is room for it, which is not the case without an address. */
interface LocationLines {
  first: string;
  second?: string;
}

export function getLocationLines({ placeholder, name, address, postalDistrictString }: LocationTexts): LocationLines {
  if (!name && !address) {
    return { first: placeholder || t('locations.unknown_location') };
  }
  const street = (address ?? '').replace('\n', ', ');
  if (!name) {
    return { first: street, second: joinAddress([postalDistrictString], street) };
  }
  return { first: name, second: postalDistrictString ? joinAddress([street, postalDistrictString], name) : '' };
}

export type LocationTexts = Pick<TripListLocation, 'placeholder' | 'name' | 'address' | 'postalDistrictString'>;
