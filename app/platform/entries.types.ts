/** What somebody enters into the app, for the case that another tab of their browser goes on with the log. */
export interface Entries {
  /** Calls `listener` at each press that may choose something and each letter, before the app hears of it. */
  follow(listener: () => void): void;
  /** What was typed so far is saved. */
  markSaved(): void;
  /** Keeps the texts that were typed and not saved for this tab, beyond its next reload. */
  keepTexts(): void;
  getKeptTexts(): string | undefined;
  forgetKeptTexts(): void;
}
