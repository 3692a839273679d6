export interface MailApp {
  /** Shows the person's incoming mail; rejects when the phone has no mail program. */
  openInbox(): Promise<void>;
}
