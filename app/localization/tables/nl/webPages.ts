import type { PartOf } from '../../translationTable';
import type * as en from '../en/webPages';

export const webPages = {
  failed: 'Deze pagina kan niet worden geladen',
  own_window: 'Deze pagina opent in een eigen venster',
  open: 'Open pagina',
  correct_map: 'Verbeter de kaart',
} satisfies PartOf<typeof en.webPages>;
