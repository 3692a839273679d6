/** Tells the advertising service of an installation and of a sign-up. */
export interface InstallAttribution {
  create(): void;
  trackEvent(eventToken: string): void;
  /** The root component goes away. */
  unmount(): void;
}
