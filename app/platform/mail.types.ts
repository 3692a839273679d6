export interface Mail {
  /** Opens the phone's mail program with a new message; the person sends it. */
  compose(message: { to: string; subject: string; attachmentPath: string }): Promise<void>;
}
