export interface BeaconRegion {
  identifier: string;
  uuid: string;
  major: number;
  minor: number;
}

/** As the phone gives a region back; what it leaves out is unknown. */
export interface ReportedRegion {
  major?: number;
  minor?: number;
  uniqueId?: string;
}

export type RegionState = 'inside' | 'outside' | 'unknown';

export interface BeaconMonitoringEvents {
  didEnterRegion: { region?: ReportedRegion };
  didExitRegion: { region?: ReportedRegion };
  /** The answer to `requestStateForRegion`. */
  didDetermineState: { region?: ReportedRegion; state: RegionState };
}

/** Tells when an iBeacon comes into range or leaves it, also while the app is in the background. */
export interface BeaconMonitoring {
  /** Only on iOS, where scanning and monitoring share one setting. */
  configure(): Promise<void>;
  getMonitoredRegions(): Promise<ReportedRegion[]>;
  startMonitoringForRegion(region: BeaconRegion): Promise<void>;
  stopMonitoringForRegion(region: ReportedRegion): Promise<void>;
  stopMonitoringForAllRegions(): Promise<void>;
  /** Returns at once; the answer comes as an event. */
  requestStateForRegion(region: ReportedRegion): void;
  /** Gives the function that stops it. */
  addListener<Name extends keyof BeaconMonitoringEvents>(
    name: Name,
    listener: (event: BeaconMonitoringEvents[Name]) => void,
  ): () => void;
}
