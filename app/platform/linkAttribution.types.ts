export interface LinkOpening {
  error?: unknown;
  params?: Record<string, unknown>;
  uri?: string;
}

/** Tells by which link a person came to the app, also when the app had to be installed in between. */
export interface LinkAttribution {
  getFirstReferringParams(): Promise<Record<string, unknown>>;
  setIdentity(userId: string): Promise<void>;
  logout(): Promise<void>;
  /** Gives the function that stops it. */
  subscribe(handlers: {
    onOpenStart(start: { uri?: string; cachedInitialEvent: boolean }): void;
    onOpenComplete(opening: LinkOpening): void;
  }): () => void;
}
