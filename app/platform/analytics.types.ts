/** Takes events in the order of the calls and sends them when it likes. */
export interface Analytics {
  /** Names have up to 40 characters. */
  logEvent(name: string, params?: Record<string, unknown>): Promise<void>;
  /** null forgets the user. */
  setUserId(userId: string | null): Promise<void>;
  setUserProperty(name: string, value: string | null): Promise<void>;
  getAppInstanceId(): Promise<string | undefined>;
}
