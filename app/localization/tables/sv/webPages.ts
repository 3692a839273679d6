import type { PartOf } from '../../translationTable';
import type * as en from '../en/webPages';

export const webPages = {
  failed: 'Sidan kunde inte läsas in',
  own_window: 'Sidan öppnas i ett eget fönster',
  open: 'Öppna sidan',
  correct_map: 'Rätta kartan',
} satisfies PartOf<typeof en.webPages>;
