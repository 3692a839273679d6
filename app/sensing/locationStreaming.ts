import { UserState } from '../database/userState';

/** When the location SDK uploads what it records. */
export const LocationDataStreaming = { DISABLED: 0, WHEN_TRACKING: 1, ALWAYS: 2 } as const;

export async function getLocationStreamingTypeName(): Promise<'disabled' | 'when tracking' | 'always'> {
  switch (UserState.get().locationDataStreamingType) {
    case LocationDataStreaming.WHEN_TRACKING:
      return 'when tracking';
    case LocationDataStreaming.ALWAYS:
      return 'always';
    default:
      return 'disabled';
  }
}
