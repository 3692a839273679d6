export interface DiscoveredBeacon {
  uniqueId?: string;
  major?: number;
  minor?: number;
  uuid?: string;
  /** Signal strength, below 0 when the beacon was received. */
  rssi?: number;
  /** Both in percent; 0 and less say nothing. */
  batteryPower?: number;
  batteryLevel?: number;
}

/** What a beacon tells of itself beside its iBeacon signal. */
export interface SecureProfile {
  uniqueId?: string;
  batteryLevel?: number;
}

/** The first two come on Android, the last two on iOS. Each list is complete and replaces the one before. */
export interface BeaconScanningEvents {
  beaconsDidUpdate: { beacons: DiscoveredBeacon[] };
  profileDidUpdate: { profile: SecureProfile[] };
  didDiscoverDevices: { beacons: DiscoveredBeacon[] };
  discoveryDidFail: { error: unknown };
}

/** Looks for the iBeacons around the phone for as long as it runs. */
export interface BeaconScanning {
  /** On Android with the key of the beacon service; on iOS asks for the location permission. */
  configure(apiKey: string, region: { identifier: string; uuid: string }): Promise<void>;
  isScanning(): Promise<boolean>;
  start(): Promise<void>;
  restart(): Promise<void>;
  stop(): Promise<void>;
  /** Gives the function that stops it. */
  addListener<Name extends keyof BeaconScanningEvents>(
    name: Name,
    listener: (event: BeaconScanningEvents[Name]) => void,
  ): () => void;
}
