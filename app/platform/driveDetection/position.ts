import type { SdkLocation } from '../locationSdk.types';

/** Where the phone was at a certain time, as reported by a browser or the location SDK. */
export type Position = Pick<SdkLocation, 'coords'> &
  Partial<Pick<SdkLocation, 'activity' | 'isReckoned'>> & { time: number };
