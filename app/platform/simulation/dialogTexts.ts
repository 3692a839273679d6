import type { Language } from '../../localization/languages';
import { runtime } from '../runtime';

const en = {
  askForMotion: 'Allow Jorvela to use your physical activity? (simulated)',
  askForBluetooth: 'Allow Jorvela to use Bluetooth? (simulated)',
  allow: 'Allow',
  refuse: 'Don’t allow',
  settings: 'Settings (simulated)',
  motion: 'Physical activity',
  bluetooth: 'Bluetooth',
  hint: 'Location and notifications: press the sign beside the address of this page.',
  back: 'Back to the app',
  google: 'Sign in with Google (simulated)',
  apple: 'Sign in with Apple (simulated)',
  email: 'Email',
  name: 'Name',
  password: 'Password',
  cancel: 'Cancel',
  signIn: 'Sign in',
  person: 'I am a person (simulated)',
};

const da: typeof en = {
  askForMotion: 'Må Jorvela bruge din fysiske aktivitet? (simuleret)',
  askForBluetooth: 'Må Jorvela bruge Bluetooth? (simuleret)',
  allow: 'Tillad',
  refuse: 'Tillad ikke',
  settings: 'Indstillinger (simuleret)',
  motion: 'Fysisk aktivitet',
  bluetooth: 'Bluetooth',
  hint: 'Placering og notifikationer: Tryk på symbolet ved siden af sidens adresse.',
  back: 'Tilbage til appen',
  google: 'Log ind med Google (simuleret)',
  apple: 'Log ind med Apple (simuleret)',
  email: 'E-mail',
  name: 'Navn',
  password: 'Adgangskode',
  cancel: 'Annuller',
  signIn: 'Log ind',
  person: 'Jeg er et menneske (simuleret)',
};

const de: typeof en = {
  askForMotion: 'Darf Jorvela deine körperliche Aktivität nutzen? (simuliert)',
  askForBluetooth: 'Darf Jorvela Bluetooth nutzen? (simuliert)',
  allow: 'Erlauben',
  refuse: 'Nicht erlauben',
  settings: 'Einstellungen (simuliert)',
  motion: 'Körperliche Aktivität',
  bluetooth: 'Bluetooth',
  hint: 'Standort und Mitteilungen: Tippe auf das Zeichen neben der Adresse dieser Seite.',
  back: 'Zurück zur App',
  google: 'Mit Google anmelden (simuliert)',
  apple: 'Mit Apple anmelden (simuliert)',
  email: 'E-Mail',
  name: 'Name',
  password: 'Passwort',
  cancel: 'Abbrechen',
  signIn: 'Anmelden',
  person: 'Ich bin ein Mensch (simuliert)',
};

const fi: typeof en = {
  askForMotion: 'Saako Jorvela käyttää aktiivisuustietojasi? (simuloitu)',
  askForBluetooth: 'Saako Jorvela käyttää Bluetoothia? (simuloitu)',
  allow: 'Salli',
  refuse: 'Älä salli',
  settings: 'Asetukset (simuloitu)',
  motion: 'Fyysinen aktiivisuus',
  bluetooth: 'Bluetooth',
  hint: 'Sijainti ja ilmoitukset: paina merkkiä tämän sivun osoitteen vieressä.',
  back: 'Takaisin sovellukseen',
  google: 'Kirjaudu Googlella (simuloitu)',
  apple: 'Kirjaudu Applella (simuloitu)',
  email: 'Sähköposti',
  name: 'Nimi',
  password: 'Salasana',
  cancel: 'Peruuta',
  signIn: 'Kirjaudu sisään',
  person: 'Olen ihminen (simuloitu)',
};

const fr: typeof en = {
  askForMotion: 'Autoriser Jorvela à utiliser votre activité physique\u00a0? (simulation)',
  askForBluetooth: 'Autoriser Jorvela à utiliser le Bluetooth\u00a0? (simulation)',
  allow: 'Autoriser',
  refuse: 'Ne pas autoriser',
  settings: 'Réglages (simulation)',
  motion: 'Activité physique',
  bluetooth: 'Bluetooth',
  hint: 'Position et notifications\u00a0: touchez le symbole à côté de l’adresse de cette page.',
  back: 'Retour à l’appli',
  google: 'Se connecter avec Google (simulation)',
  apple: 'Se connecter avec Apple (simulation)',
  email: 'E-mail',
  name: 'Nom',
  password: 'Mot de passe',
  cancel: 'Annuler',
  signIn: 'Se connecter',
  person: 'Je suis un être humain (simulation)',
};

const nl: typeof en = {
  askForMotion: 'Mag Jorvela je fysieke activiteit gebruiken? (gesimuleerd)',
  askForBluetooth: 'Mag Jorvela Bluetooth gebruiken? (gesimuleerd)',
  allow: 'Sta toe',
  refuse: 'Sta niet toe',
  settings: 'Instellingen (gesimuleerd)',
  motion: 'Fysieke activiteit',
  bluetooth: 'Bluetooth',
  hint: 'Locatie en meldingen: tik op het teken naast het adres van deze pagina.',
  back: 'Terug naar de app',
  google: 'Log in met Google (gesimuleerd)',
  apple: 'Log in met Apple (gesimuleerd)',
  email: 'E-mail',
  name: 'Naam',
  password: 'Wachtwoord',
  cancel: 'Annuleer',
  signIn: 'Log in',
  person: 'Ik ben een mens (gesimuleerd)',
};

const sv: typeof en = {
  askForMotion: 'Får Jorvela använda din fysiska aktivitet? (simulerat)',
  askForBluetooth: 'Får Jorvela använda Bluetooth? (simulerat)',
  allow: 'Tillåt',
  refuse: 'Tillåt inte',
  settings: 'Inställningar (simulerade)',
  motion: 'Fysisk aktivitet',
  bluetooth: 'Bluetooth',
  hint: 'Plats och notiser: tryck på symbolen bredvid sidans adress.',
  back: 'Tillbaka till appen',
  google: 'Logga in med Google (simulerat)',
  apple: 'Logga in med Apple (simulerat)',
  email: 'E-post',
  name: 'Namn',
  password: 'Lösenord',
  cancel: 'Avbryt',
  signIn: 'Logga in',
  person: 'Jag är en människa (simulerat)',
};

const texts: Record<Language, typeof en> = { en, da, de, fi, fr, nl, sv };
const TEXTS = new Map(Object.entries(texts));

/** The system and the providers word their own dialogs, so the app's tables have no texts for these stand-ins. */
export const getDialogTexts = (): typeof en => TEXTS.get(runtime().getLanguageTag().split('-', 1)[0] ?? '') ?? en;
