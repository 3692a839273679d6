/** Asks for a sync, which comes when no further request arrived for a while. */
export const startDebouncedSync = () => ({ type: 'DO_SYNC' }) as const;

/** Makes a sync that was asked for wait its full time again. */
export const delaySyncIfInitiated = () => ({ type: 'DELAY_SYNC' }) as const;
