import type { PartOf } from '../../translationTable';
import type * as en from '../en/webPages';

export const webPages = {
  failed: 'Impossible de charger cette page',
  own_window: 'Cette page s’ouvre dans une nouvelle fenêtre',
  open: 'Ouvrir la page',
  correct_map: 'Corriger la carte',
} satisfies PartOf<typeof en.webPages>;
