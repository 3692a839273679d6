/** Flat values, as the phone's native code makes them. */
export type BackgroundTaskPayload = Record<string, string | number | undefined>;

/** Work that the phone hands to the app while no screen is shown. */
export interface BackgroundTasks {
  /** Called while the process starts. The phone lets the app run until the handler's promise settles; tasks overlap. */
  register(name: string, handler: (payload: BackgroundTaskPayload) => Promise<void>): void;
}
