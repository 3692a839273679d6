import type { PartOf } from '../../translationTable';
import type * as en from '../en/permission';

export const permission = {} satisfies PartOf<typeof en.permission>;
