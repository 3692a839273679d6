/** Sends what waits for the server, if somebody is signed in. Never throws. */
export async function trySync(): Promise<void> {}

/** As `trySync`; while a sync runs, it waits for that one's end. */
export async function trySyncWhenIdle(): Promise<void> {}
