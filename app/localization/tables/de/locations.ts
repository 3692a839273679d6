import type { PartOf } from '../../translationTable';
import type * as en from '../en/locations';

export const locations = {} satisfies PartOf<typeof en.locations>;
