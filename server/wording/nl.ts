import type { PartOf } from '../../app/localization/translationTable';
import type { serverTexts as en } from './en';

export const serverTexts = {} satisfies PartOf<typeof en>;
