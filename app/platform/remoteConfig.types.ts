export type RemoteConfigValue = string | number | boolean;

/** Values that are tuned without a new version of the app. Until something was fetched and activated: the defaults. */
export interface RemoteConfig {
  /** The interval holds for fetches that name none. */
  setSettings(settings: { minimumFetchIntervalMillis: number; fetchTimeoutMillis: number }): Promise<void>;
  setDefaults(defaults: Record<string, RemoteConfigValue>): Promise<void>;
  fetch(cacheExpirySeconds: number): Promise<void>;
  /** Whether there was anything new. */
  activate(): Promise<boolean>;
  getBoolean(key: string): boolean;
  getNumber(key: string): number;
  getString(key: string): string;
}
