import moment from 'moment';

const patternsByLocale = new Map<string, Map<string, string>>();

/**
 * Writes out a pattern's long forms ("LL", "lll") in the date locale, once. The date library would do it at every call,
 * and goes over the pattern several times where a locale puts words between the parts ("D [de] MMM"). Such words are
 * escaped letter by letter here, which spares that.
 */
export function expandPattern(pattern: string): string {
  const locale = moment.locale();
  let patterns = patternsByLocale.get(locale);
  if (!patterns) {
    patterns = new Map();
    patternsByLocale.set(locale, patterns);
  }
  let expanded = patterns.get(pattern);
  if (expanded === undefined) {
    const localeData = moment.localeData();
    expanded = pattern
      .replace(/\[[^\]]*\]|LTS|LT|L{1,4}|l{1,4}/g, (part) => localeData.longDateFormat(part as 'LL') ?? part)
      .replace(/\[([^\]]*)\]/g, (_, words: string) => words.replace(/./g, '\\$&'));
    patterns.set(pattern, expanded);
  }
  return expanded;
}
