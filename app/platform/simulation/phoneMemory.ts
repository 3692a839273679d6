import type { BeaconRegion } from '../beaconMonitoring.types';
import { fileSystem } from '../fileSystem';
import type { LocationSdkConfig } from '../locationSdk.types';

/** What the native side of a phone goes on with after the app's process died, or after the page was loaded anew. */
export interface PhoneMemory {
  /** Whether the location SDK records. */
  enabled: boolean;
  isMoving: boolean;
  config: Partial<LocationSdkConfig>;
  locationMonitoringActive: boolean;
  drivingDetectionActive: boolean;
  activityChangeMonitoringActive: boolean;
  speedMonitoringActive: boolean;
  motionMonitoringInitiated: boolean;
  monitoredRegions: BeaconRegion[];
  /** What the person has answered, by the kind of permission. */
  permissions: Partial<Record<SimulatedPermission, boolean>>;
}

/** Of a phone, but unknown to browsers. */
export type SimulatedPermission = 'motion' | 'bluetooth';

const FILE = 'location-sdk-state.json';

function createInitialMemory(): PhoneMemory {
  return {
    enabled: false,
    isMoving: false,
    config: {},
    locationMonitoringActive: false,
    drivingDetectionActive: false,
    activityChangeMonitoringActive: false,
    speedMonitoringActive: false,
    motionMonitoringInitiated: false,
    monitoredRegions: [],
    permissions: {},
  };
}

export interface PhoneMemoryAccess {
  /** Runs after all that was asked for before, and gives what `work` gives. */
  read<Result>(work: (memory: PhoneMemory) => Result | Promise<Result>): Promise<Result>;
  /** The same, and stores what `work` changed. */
  change<Result>(work: (memory: PhoneMemory) => Result): Promise<Result>;
}

export function createPhoneMemory(): PhoneMemoryAccess {
  let memory: PhoneMemory | undefined;
  let latest: Promise<unknown> = Promise.resolve();

  function read<Result>(work: (memory: PhoneMemory) => Result | Promise<Result>): Promise<Result> {
    const result = latest.then(async () => {
      memory ??= await load();
      return work(memory);
    });
    latest = result.catch(() => {});
    return result;
  }

  return {
    read,
    change: (work) =>
      read(async (current) => {
        const result = work(current);
        await save(current);
        return result;
      }),
  };
}

async function load(): Promise<PhoneMemory> {
  try {
    return { ...createInitialMemory(), ...JSON.parse(await fileSystem().readText(getPath())) };
  } catch {
    return createInitialMemory();
  }
}

async function save({ config, ...memory }: PhoneMemory): Promise<void> {
  // The headers sign the person in at the server; the app sets them again when it starts.
  const { headers, ...storedConfig } = config;
  try {
    await fileSystem().writeText(getPath(), JSON.stringify({ ...memory, config: storedConfig }));
  } catch {
    // The browser refuses the file: a page that is loaded anew begins without it.
  }
}

function getPath(): string {
  return `${fileSystem().documentsFolder}/${FILE}`;
}
