import type { NativeTrackingEvent } from '../nativeTracking.types';

export interface MotionActivityEvent {
  activity: string;
  confidence: number;
}

interface ActivityWatch {
  getCurrent(): string;
  hearActivity(event: MotionActivityEvent): Promise<void>;
  /** A phone that may not know its activity still notices that it rests, or leaves. */
  hearMotion(isMoving: boolean): Promise<void>;
}

const BEGINNINGS: Record<string, NativeTrackingEvent[]> = {
  still: ['stillActivityStart', 'stillActivityConfirmed'],
  in_vehicle: ['inVehicleActivityStart'],
};
const ENDS: Record<string, NativeTrackingEvent[]> = {
  still: ['stillActivityStop'],
  in_vehicle: ['inVehicleActivityStop'],
};

/** Tells the app what the phone's person does, and when that begins and ends. */
export function createActivityWatch(
  raise: (name: NativeTrackingEvent, data?: unknown) => Promise<void>,
): ActivityWatch {
  let current = 'unknown';

  async function change(activity: string): Promise<void> {
    const events = activity === current ? [] : [...(ENDS[current] ?? []), ...(BEGINNINGS[activity] ?? [])];
    current = activity;
    for (const name of events) {
      await raise(name);
    }
  }

  return {
    getCurrent: () => current,
    async hearActivity(event) {
      await raise('activityChange', event);
      await change(event.activity);
    },
    async hearMotion(isMoving) {
      if (isMoving === (current === 'still')) {
        await change(isMoving ? 'unknown' : 'still');
      }
    },
  };
}
