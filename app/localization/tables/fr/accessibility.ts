import type { PartOf } from '../../translationTable';
import type * as en from '../en/accessibility';

export const accessibility = {
  add: 'Ajouter',
  back: 'Retour',
  calendar: 'Choisir un mois',
  clear: 'Effacer',
  close: 'Fermer',
  current_position: 'Afficher ma position',
  date_and_time: 'Date et heure',
  delete: 'Supprimer',
  delete_named: 'Supprimer : {{name}}',
  download: 'Télécharger',
  edit: 'Modifier',
  email: 'E-mail',
  filter: 'Filtrer',
  help: 'Aide',
  hide_password: 'Masquer le mot de passe',
  invite: 'Inviter',
  more: 'Plus d’options',
  search: 'Rechercher',
  send: 'Envoyer',
  show_password: 'Afficher le mot de passe',
  split_trip: 'Diviser le trajet',
  zoom_in: 'Zoom avant',
  zoom_out: 'Zoom arrière',
} satisfies PartOf<typeof en.accessibility>;
