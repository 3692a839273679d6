import moment from 'moment';

const patternsByLocale = new Map<string, Map<string, string>>();

/**
 * Replaces short forms ("LL", "lll") by the locale's full pattern. The result is kept, because the date library would
 * do this at every call. Words between the parts ("D [de] MMM") are escaped letter by letter: with brackets, the
 * library would go over the pattern several times.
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
