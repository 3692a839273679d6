import type { PartOf } from '../../translationTable';
import type * as en from '../en/accessibility';

export const accessibility = {
  add: 'Lägg till',
  back: 'Tillbaka',
  calendar: 'Välj månad',
  clear: 'Rensa',
  close: 'Stäng',
  current_position: 'Visa var jag är',
  date_and_time: 'Datum och tid',
  delete: 'Ta bort',
  delete_named: 'Ta bort: {{name}}',
  download: 'Ladda ned',
  edit: 'Ändra',
  email: 'Mejla',
  filter: 'Filtrera',
  help: 'Hjälp',
  hide_password: 'Dölj lösenord',
  invite: 'Bjud in',
  more: 'Mer',
  search: 'Sök',
  send: 'Skicka',
  show_password: 'Visa lösenord',
  split_trip: 'Dela upp resan',
  zoom_in: 'Zooma in',
  zoom_out: 'Zooma ut',
} satisfies PartOf<typeof en.accessibility>;
