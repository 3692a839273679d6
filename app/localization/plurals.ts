/** Of whole numbers, in a language of the app: French has its singular for none, too. */
export function isSingularIn(language: string, count: number): boolean {
  return count === 1 || (count === 0 && language === 'fr');
}
