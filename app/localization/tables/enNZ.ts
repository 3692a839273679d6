import type { PartOf } from '../translationTable';
import type { en } from './en';

export const enNZ = {
  vehicle_types: { car: 'Petrol or diesel car' },
} satisfies PartOf<typeof en>;
