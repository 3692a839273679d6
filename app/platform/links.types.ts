export interface Links {
  /** Hands a web, mail, store or settings address to whatever the phone opens it with. */
  openUrl(url: string): Promise<void>;
  /** The link that started the app; nothing when a person did. */
  getInitialUrl(): Promise<string | undefined>;
  /** Called with each link that reaches the running app. Gives the function that stops it. */
  addListener(listener: (url: string) => void): () => void;
}
