import type { PartOf } from '../../translationTable';
import type * as en from '../en/webPages';

export const webPages = {
  failed: 'Deze pagina kan niet worden geladen',
  own_window: 'Deze pagina opent in een eigen venster',
  open: 'Open pagina',
} satisfies PartOf<typeof en.webPages>;
