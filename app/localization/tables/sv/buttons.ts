import type { PartOf } from '../../translationTable';
import type * as en from '../en/buttons';

export const buttons = {} satisfies PartOf<typeof en.buttons>;

export const validation = {} satisfies PartOf<typeof en.validation>;

export const clipboard = {} satisfies PartOf<typeof en.clipboard>;
