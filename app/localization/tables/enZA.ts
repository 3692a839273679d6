import type { PartOf } from '../translationTable';
import type { en } from './en';

export const enZA = {
  attributes: { location: { postal_district_string: 'Postal code and city' } },
} satisfies PartOf<typeof en>;
