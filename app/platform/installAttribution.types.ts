/** Tells the advertising service of an installation and of a sign-up. */
export interface InstallAttribution {
  /** Reports what people really do, not what a test does. */
  create(appToken: string): void;
  trackEvent(eventToken: string): void;
  /** The root component goes away. */
  unmount(): void;
}
