import type { PartOf } from '../../translationTable';
import type * as en from '../en/accessibility';

export const accessibility = {
  add: 'Tilføj',
  back: 'Tilbage',
  calendar: 'Vælg en måned',
  clear: 'Ryd',
  close: 'Luk',
  current_position: 'Vis, hvor jeg er',
  date_and_time: 'Dato og tidspunkt',
  delete: 'Slet',
  delete_named: 'Slet: {{name}}',
  download: 'Hent',
  edit: 'Rediger',
  email: 'E-mail',
  filter: 'Filtrer',
  help: 'Hjælp',
  hide_password: 'Skjul adgangskode',
  invite: 'Inviter',
  more: 'Mere',
  search: 'Søg',
  send: 'Send',
  show_password: 'Vis adgangskode',
  split_trip: 'Opdel tur',
  zoom_in: 'Zoom ind',
  zoom_out: 'Zoom ud',
} satisfies PartOf<typeof en.accessibility>;
