import type { PartOf } from '../../translationTable';
import type * as en from '../en/webPages';

export const webPages = {
  failed: 'Vi kunne ikke indlæse siden',
  own_window: 'Siden åbner i sit eget vindue',
  open: 'Åbn side',
  correct_map: 'Ret kortet',
} satisfies PartOf<typeof en.webPages>;
