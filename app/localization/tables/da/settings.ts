import type { PartOf } from '../../translationTable';
import type * as en from '../en/settings';

export const settings = {} satisfies PartOf<typeof en.settings>;
