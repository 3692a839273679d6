/** The App Store's record of the advertisement that led to the installation. Only on iOS. */
export interface AdServices {
  getAttributionData(): Promise<Record<string, unknown> | undefined>;
}
