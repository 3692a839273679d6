/**
 * What the export writes into the app about its source; all of it is missing in an app that was bundled otherwise.
 * The bundler puts the values in place of the names, which therefore stand here in full.
 */
export function getVersion(): string {
  return process.env.EXPO_PUBLIC_JORVELA_VERSION ?? '';
}

export function getRevision(): string {
  return process.env.EXPO_PUBLIC_JORVELA_REVISION ?? '';
}

export function getBranch(): string {
  return process.env.EXPO_PUBLIC_JORVELA_BRANCH ?? '';
}

/** The revision of each locale's built-in table of texts. */
export function getTranslationRevisions(): Record<string, string> {
  return JSON.parse(process.env.EXPO_PUBLIC_JORVELA_TRANSLATION_REVISIONS || '{}');
}

export const getVersionName = getVersion;
export const getRevisionHash = getRevision;

/** Only release builds take newer texts from the server; every other build shows its revision. */
export function isReleaseBuild(): boolean {
  return getBranch().includes('release/');
}

export function getVersionNameWithRevisionInfo(force = false): string {
  return isReleaseBuild() && !force ? getVersion() : `${getVersion()}\n${getBranch()} @ {${getRevision()}}`;
}
