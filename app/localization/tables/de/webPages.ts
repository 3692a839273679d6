import type { PartOf } from '../../translationTable';
import type * as en from '../en/webPages';

export const webPages = {
  failed: 'Diese Seite konnte nicht geladen werden',
  own_window: 'Diese Seite öffnet sich in einem eigenen Fenster',
  open: 'Seite öffnen',
  correct_map: 'Karte verbessern',
} satisfies PartOf<typeof en.webPages>;
