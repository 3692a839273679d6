export type BluetoothState = 'PoweredOn' | 'PoweredOff' | 'Unauthorized' | 'Unsupported' | 'Resetting' | 'Unknown';

export interface Bluetooth {
  getState(): Promise<BluetoothState>;
  /** Called with each change from now on. Gives the function that stops it. */
  addListener(listener: (state: BluetoothState) => void): () => void;
}
