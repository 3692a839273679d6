import type { PartOf } from '../../translationTable';
import type * as en from '../en/setup';

export const setup = {} satisfies PartOf<typeof en.setup>;
