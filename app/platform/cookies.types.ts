/** What the pages inside the app keep. */
export interface Cookies {
  /** Tells whether there were any. */
  removeSessionCookies(): Promise<boolean>;
}
