import { joinAddress } from '../domain/addressTexts';
import { t } from '../localization/translations';
import type { TripListLocation } from './tripDetails';

/** The lines that describe a place on a card. An unknown place has only one line, which may wrap. */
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
