import { CountryTable } from '../../app/localization/countryTable';
import { foldName } from './placeNames';

const LANGUAGES = ['en', 'da', 'de', 'es', 'fi', 'fr', 'it', 'nb', 'nl', 'pl', 'pt', 'sv'];
const SHORT_NAMES = { uk: 'GB', england: 'GB', scotland: 'GB', wales: 'GB', usa: 'US', 'u.s.a.': 'US', holland: 'NL' };

let idsByName: Map<string, string> | undefined;
let englishNames: Intl.DisplayNames | undefined;

export function getCountryName(countryId: string): string {
  englishNames ??= new Intl.DisplayNames('en', { type: 'region' });
  return englishNames.of(countryId) ?? countryId;
}

/** By its code, or by its name in a language of the app. */
export function findCountryId(text: string): string | undefined {
  idsByName ??= listNames();
  return idsByName.get(foldName(text));
}

function listNames(): Map<string, string> {
  const ids = new Map<string, string>(Object.entries(SHORT_NAMES));
  for (const language of LANGUAGES) {
    const names = new Intl.DisplayNames(language, { type: 'region' });
    for (const [id, name] of CountryTable) {
      ids.set(foldName(names.of(id) ?? name), id);
      ids.set(foldName(name), id);
    }
  }
  for (const [id] of CountryTable) {
    ids.set(id.toLowerCase(), id);
  }
  return ids;
}
