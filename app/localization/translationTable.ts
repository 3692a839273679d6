/** A tree of named groups whose leaves are texts. */
export interface TranslationTable {
  [name: string]: string | TranslationTable;
}

/** The table of each locale, such as "en" or "en-US". */
export type TranslationMap = Record<string, TranslationTable>;
