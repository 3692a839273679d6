import { logEnterRegion, logExitRegion } from '../domain/beaconUtil';
import { addNearbyDeviceRegion, removeNearbyDeviceRegion } from '../domain/nearbyDevices';
import { now } from '../foundation/clock';
import { minutesSince, secondsSince } from '../foundation/dates';
import { EventEmitter } from '../foundation/eventEmitter';
import type { RegionState, ReportedRegion } from '../platform/beaconMonitoring.types';
import { processState } from '../platform/processState';

export interface RegionEvent {
  region: ReportedRegion;
  /** The app asked for the region's state, in place of the phone noticing the beacon by itself. */
  triggeredByStateForRegion: boolean;
}

export interface RegionStateEvent {
  region: ReportedRegion;
  state: RegionState;
}

interface Events {
  enterRegion: RegionEvent;
  exitRegion: RegionEvent;
  stateForRegion: RegionStateEvent;
}

/** What waited for longer tells of a place that the phone may have left. */
const MAX_CACHED_SECONDS = 30;
const MAX_PAUSE_MINUTES = 5;

const memory = processState(() => ({
  isReady: false,
  cache: [] as { event: RegionEvent; isEntry: boolean; receivedAt: Date }[],
  pausedAt: undefined as Date | undefined,
}));

/**
 * Every entry into a beacon's region and every exit passes here, whichever library noticed it: first the list of nearby
 * beacons follows, then the tracking engine hears of it.
 */
class BeaconEventEmitter extends EventEmitter<Events> {
  /** Until the tracking engine listens, entries and exits wait. */
  setSubscribingToEvents(isSubscribing: boolean): void {
    const turnsOn = isSubscribing && !memory.isReady;
    memory.isReady = isSubscribing;
    if (turnsOn) {
      for (const { event, isEntry, receivedAt } of memory.cache.splice(0)) {
        if (secondsSince(receivedAt) <= MAX_CACHED_SECONDS) {
          this.handle(event, isEntry);
        }
      }
    }
  }

  onEnterRegion(event: RegionEvent): void {
    this.handle(event, true);
  }

  onExitRegion(event: RegionEvent): void {
    this.handle(event, false);
  }

  /** Also during a pause: an iPhone tells only in this way that a beacon which was just connected lies beside it. */
  onStateForRegion(event: RegionStateEvent): void {
    this.notifyListeners('stateForRegion', event);
  }

  /** While a beacon is being added, no trip starts for it. Ends by itself, in case the screen is never left. */
  pauseTemporarily(): void {
    memory.pausedAt = now();
  }

  unpause(): void {
    memory.pausedAt = undefined;
  }

  private handle(event: RegionEvent, isEntry: boolean): void {
    if (!memory.isReady) {
      memory.cache.push({ event, isEntry, receivedAt: now() });
      return;
    }
    const { region, triggeredByStateForRegion } = event;
    const muted = isMuted();
    if (isEntry) {
      logEnterRegion(region, triggeredByStateForRegion, muted);
      addNearbyDeviceRegion(region);
    } else {
      logExitRegion(region, triggeredByStateForRegion, muted);
      removeNearbyDeviceRegion(region);
    }
    if (!muted) {
      this.notifyListeners(isEntry ? 'enterRegion' : 'exitRegion', event);
    }
  }
}

export const BeaconEvents = new BeaconEventEmitter(['enterRegion', 'exitRegion', 'stateForRegion']);

/** Whole minutes count, so a pause lasts just under six. */
function isMuted(): boolean {
  return memory.pausedAt !== undefined && minutesSince(memory.pausedAt) <= MAX_PAUSE_MINUTES;
}
