import type { BackgroundTaskPayload } from '../backgroundTasks.types';
import type { NativeTracking, NativeTrackingEvent } from '../nativeTracking.types';
import { runtime } from '../runtime';
import { createListeners } from './listeners';
import type { PhoneMemory, PhoneMemoryAccess } from './phoneMemory';

/** The switch without which an event is not raised; the others come always. */
const SWITCHES: Partial<Record<NativeTrackingEvent, keyof PhoneMemory>> = {
  locationUpdate: 'locationMonitoringActive',
  locationError: 'locationMonitoringActive',
  heartbeat: 'locationMonitoringActive',
  driveStart: 'drivingDetectionActive',
  driveStop: 'drivingDetectionActive',
  activityChange: 'activityChangeMonitoringActive',
  stillActivityStart: 'activityChangeMonitoringActive',
  stillActivityConfirmed: 'activityChangeMonitoringActive',
  stillActivityStop: 'activityChangeMonitoringActive',
  inVehicleActivityStart: 'activityChangeMonitoringActive',
  inVehicleActivityStop: 'activityChangeMonitoringActive',
  drivingSpeedStart: 'speedMonitoringActive',
  drivingSpeedStartConfirmed: 'speedMonitoringActive',
  drivingSpeedStop: 'speedMonitoringActive',
  drivingSpeedStopConfirmed: 'speedMonitoringActive',
};

interface SimulatedNativeTracking extends Omit<NativeTracking, 'setDriveCondition' | 'watchesInBackground'> {
  /** Raises an event, if the app asked for its kind, on the road that the platform takes. */
  raise(name: NativeTrackingEvent, data?: unknown): void;
}

interface Surroundings {
  memory: PhoneMemoryAccess;
  runTask(name: string, payload: BackgroundTaskPayload): void;
  onMonitoringChanged(): void;
}

export function createSimulatedNativeTracking({
  memory,
  runTask,
  onMonitoringChanged,
}: Surroundings): SimulatedNativeTracking {
  const listeners = createListeners<Record<NativeTrackingEvent, { data?: unknown }>>();
  let isSubscribing = false;

  async function change(switches: Partial<PhoneMemory>): Promise<void> {
    await memory.change((current) => Object.assign(current, switches));
    onMonitoringChanged();
  }

  function deliver(name: NativeTrackingEvent, text: string | undefined): void {
    if (runtime().getOS() === 'android') {
      runTask('HeadlessMessageTask', { native_tracking_module_event: name, data: text });
    } else if (isSubscribing) {
      listeners.tell(name, text === undefined ? {} : { data: JSON.parse(text) });
    }
  }

  return {
    setLocationMonitoringStatus: (isActive) => change({ locationMonitoringActive: isActive }),
    updateTrackingPreferences: (
      locationMonitoringActive,
      drivingDetectionActive,
      activityChangeMonitoringActive,
      speedMonitoringActive,
    ) =>
      change({
        locationMonitoringActive,
        drivingDetectionActive,
        activityChangeMonitoringActive,
        speedMonitoringActive,
      }),
    tripStarted: async () => {},
    tripStopped: async () => {},
    async setSubscribingToEvents(subscribing) {
      isSubscribing = subscribing;
    },
    addListener: listeners.add,
    raise(name, data) {
      const text = data === undefined ? undefined : JSON.stringify(data);
      const needed = SWITCHES[name];
      memory.read((current) => {
        if (!needed || current[needed]) {
          deliver(name, text);
        }
      });
    },
  };
}
