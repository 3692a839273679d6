import type { PartOf } from '../../translationTable';
import type * as en from '../en/webPages';

export const webPages = {} satisfies PartOf<typeof en.webPages>;
