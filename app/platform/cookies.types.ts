/** What the pages inside the app keep. */
export interface Cookies {
  removeSessionCookies(): Promise<boolean>;
}
