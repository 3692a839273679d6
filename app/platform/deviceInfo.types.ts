export interface PowerState {
  /** 0 to 1. */
  batteryLevel?: number;
  batteryState?: string;
  lowPowerMode?: boolean;
}

export interface DeviceInfo {
  getBrand(): string;
  getModel(): string;
  getSystemVersion(): string;
  hasNotch(): boolean;
  isDisplayZoomed(): boolean;
  /** Stays the same for this installation, also after a logout. */
  getUniqueId(): Promise<string>;
  getPowerState(): Promise<PowerState>;
  /** In bytes, like the two below; -1 when the phone does not tell. */
  getMaxMemory(): Promise<number>;
  getTotalMemory(): Promise<number>;
  getUsedMemory(): Promise<number>;
  /** Whether the phone's location service is switched on. */
  isLocationEnabled(): Promise<boolean>;
  /** Asks the person to switch the location service on; rejects when that cannot be asked or is refused. */
  requestLocationEnabled(): Promise<boolean>;
}
