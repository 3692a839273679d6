import type { PartOf } from '../../translationTable';
import type * as en from '../en/storage';

export const storage = {} satisfies PartOf<typeof en.storage>;
