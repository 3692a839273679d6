import type { SdkLocation } from '../locationSdk.types';

/** Where the phone was at a time, from whoever knows it: a browser or the location SDK. */
export type Position = Pick<SdkLocation, 'coords'> &
  Partial<Pick<SdkLocation, 'activity' | 'isReckoned'>> & { time: number };
