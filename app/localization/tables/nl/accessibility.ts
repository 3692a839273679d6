import type { PartOf } from '../../translationTable';
import type * as en from '../en/accessibility';

export const accessibility = {
  add: 'Voeg toe',
  back: 'Terug',
  calendar: 'Kies een maand',
  clear: 'Wis',
  close: 'Sluit',
  current_position: 'Toon waar ik ben',
  date_and_time: 'Datum en tijd',
  delete: 'Verwijder',
  delete_named: 'Verwijder: {{name}}',
  download: 'Download',
  edit: 'Wijzig',
  email: 'E-mail',
  filter: 'Filter',
  help: 'Hulp',
  hide_password: 'Verberg wachtwoord',
  invite: 'Nodig uit',
  more: 'Meer',
  search: 'Zoek',
  send: 'Verstuur',
  show_password: 'Toon wachtwoord',
  split_trip: 'Splits rit',
  zoom_in: 'Zoom in',
  zoom_out: 'Zoom uit',
} satisfies PartOf<typeof en.accessibility>;
