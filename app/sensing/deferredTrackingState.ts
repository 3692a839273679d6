import { now } from '../foundation/clock';
import { EventEmitter } from '../foundation/eventEmitter';
import { logError } from '../foundation/log';
import { conlogTracking } from '../foundation/logUtil';
import { isIos } from '../foundation/platformFacts';
import { Timer } from '../foundation/timer';
import { getCurrentPosition } from '../locationSdk/geoLib';
import type { SdkLocation } from '../platform/locationSdk.types';
import { processState } from '../platform/processState';
import { GeofenceModule } from './geofenceModule';
import { NativeTrackingModuleEvents } from './nativeTrackingEvents';

/** How the app decides that the phone is resting. While the phone is resting, a nearby beacon doesn't start a trip. */
type DeferTripStrategy =
  /** The phone is resting while its sensors detect no movement. */
  | 'activity_still'
  /** The phone is resting from the moment when it is still until it leaves the place. No platform uses this so far. */
  | 'geofence_on_still'
  | 'disabled';

function getDeferTripStrategy(): DeferTripStrategy {
  return isIos() ? 'activity_still' : 'disabled';
}

/** A phone that has been still for less than this may be in a car at a traffic light. */
const STILL_MILLIS = 120_000;

const memory = processState(() => ({
  isInitialized: false,
  stillSince: undefined as Date | undefined,
  stillTimer: undefined as Timer | undefined,
}));

interface Events {
  /** Where the phone is resting. Undefined if the strategy doesn't need the position. */
  deferredStateEnter: SdkLocation | undefined;
  deferredStateExit: undefined;
}

export class DeferredTrackingStateEmitter extends EventEmitter<Events> {
  constructor(private readonly getStrategy = getDeferTripStrategy) {
    super(['deferredStateEnter', 'deferredStateExit']);
  }

  get strategy(): DeferTripStrategy {
    return this.getStrategy();
  }

  initialize(): void {
    if (memory.isInitialized) {
      return;
    }
    memory.isInitialized = true;
    memory.stillTimer = new Timer('deferred_tracking_state_still_timer');
    memory.stillTimer.addListener('timeUp', () => this.enter());
    if (this.isMonitoringGeofences()) {
      GeofenceModule.addListener('stillGeofenceExit', () => this.exit());
    }
    if (this.isMonitoringActivityChanges()) {
      NativeTrackingModuleEvents.addListener('inVehicleActivityStart', () => this.exit());
      NativeTrackingModuleEvents.addListener('stillActivityConfirmed', () =>
        memory.stillTimer?.setTimeoutIfNotSetIn(STILL_MILLIS),
      );
      NativeTrackingModuleEvents.addListener('stillActivityStop', () => this.onStillStop());
    }
  }

  /** Whether a beacon that is found now must not start a trip until the phone moves. */
  inDeferredState(): boolean {
    switch (this.strategy) {
      case 'activity_still':
        return memory.stillSince !== undefined;
      case 'geofence_on_still':
        return GeofenceModule.isInsideStillGeofence();
      case 'disabled':
        return false;
    }
  }

  isMonitoringGeofences(): boolean {
    return this.strategy === 'geofence_on_still';
  }

  isMonitoringActivityChanges(): boolean {
    return this.strategy !== 'disabled';
  }

  private async enter(): Promise<void> {
    if (memory.stillSince) {
      return;
    }
    let position: SdkLocation | undefined;
    if (this.isMonitoringGeofences()) {
      position = await fetchPosition();
      if (!position || !(await GeofenceModule.createUserStillGeofence(position))) {
        return;
      }
    }
    memory.stillSince = now();
    this.notifyListeners('deferredStateEnter', position);
  }

  private onStillStop(): void {
    if (!memory.stillSince) {
      memory.stillTimer?.cancel();
      return;
    }
    memory.stillSince = undefined;
    // With a geofence, the phone still counts as resting while the user walks around in the same place.
    if (!this.isMonitoringGeofences()) {
      this.exit();
    }
  }

  /** Notifies listeners even if the phone wasn't resting, so that they don't need to know whether it was. */
  private exit(): void {
    memory.stillSince = undefined;
    this.notifyListeners('deferredStateExit');
  }
}

export const DeferredTrackingState = new DeferredTrackingStateEmitter();

async function fetchPosition(): Promise<SdkLocation | undefined> {
  try {
    return await new Promise((resolve, reject) => {
      getCurrentPosition({ samples: 3, timeout: 20, desiredAccuracy: 8 }, resolve, reject);
    });
  } catch (error) {
    conlogTracking('DeferredTrackingState # no position');
    logError(error, 'deferredTrackingState # fetchPosition');
    return undefined;
  }
}
