import type { PartOf } from '../../translationTable';
import type * as en from '../en/accessibility';

export const accessibility = {
  add: 'Hinzufügen',
  back: 'Zurück',
  calendar: 'Monat wählen',
  clear: 'Eingabe löschen',
  close: 'Schließen',
  current_position: 'Meinen Standort zeigen',
  date_and_time: 'Datum und Uhrzeit',
  delete: 'Löschen',
  delete_named: 'Löschen: {{name}}',
  download: 'Herunterladen',
  edit: 'Bearbeiten',
  email: 'E-Mail',
  filter: 'Filtern',
  help: 'Hilfe',
  hide_password: 'Passwort verbergen',
  invite: 'Einladen',
  more: 'Mehr',
  search: 'Suchen',
  send: 'Senden',
  show_password: 'Passwort anzeigen',
  split_trip: 'Fahrt aufteilen',
  zoom_in: 'Vergrößern',
  zoom_out: 'Verkleinern',
} satisfies PartOf<typeof en.accessibility>;
