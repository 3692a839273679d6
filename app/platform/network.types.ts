export interface Network {
  /** Whether the internet can be reached; nothing when the phone cannot tell. */
  isReachable(): Promise<boolean | undefined>;
  /** Called with each change. Gives the function that stops it. */
  addListener(listener: (isReachable: boolean | undefined) => void): () => void;
}
