import type { PartOf } from '../../translationTable';
import type * as en from '../en/accessibility';

export const accessibility = {} satisfies PartOf<typeof en.accessibility>;
