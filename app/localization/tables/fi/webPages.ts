import type { PartOf } from '../../translationTable';
import type * as en from '../en/webPages';

export const webPages = {
  failed: 'Sivun lataaminen ei onnistunut',
  own_window: 'Tämä sivu avautuu omaan ikkunaansa',
  open: 'Avaa sivu',
  correct_map: 'Korjaa karttaa',
} satisfies PartOf<typeof en.webPages>;
