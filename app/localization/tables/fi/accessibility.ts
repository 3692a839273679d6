import type { PartOf } from '../../translationTable';
import type * as en from '../en/accessibility';

export const accessibility = {
  add: 'Lisää',
  back: 'Takaisin',
  calendar: 'Valitse kuukausi',
  clear: 'Tyhjennä',
  close: 'Sulje',
  current_position: 'Näytä oma sijainti',
  date_and_time: 'Päivä ja kellonaika',
  delete: 'Poista',
  delete_named: 'Poista: {{name}}',
  download: 'Lataa',
  edit: 'Muokkaa',
  email: 'Sähköposti',
  filter: 'Suodata',
  help: 'Ohje',
  hide_password: 'Piilota salasana',
  invite: 'Kutsu',
  more: 'Muut toiminnot',
  search: 'Hae',
  send: 'Lähetä',
  show_password: 'Näytä salasana',
  split_trip: 'Jaa matka kahtia',
  zoom_in: 'Lähennä',
  zoom_out: 'Loitonna',
} satisfies PartOf<typeof en.accessibility>;
