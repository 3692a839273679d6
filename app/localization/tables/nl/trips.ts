import type { PartOf } from '../../translationTable';
import type * as en from '../en/trips';

export const trips = {} satisfies PartOf<typeof en.trips>;
