import { BluetoothStateManager } from 'react-native-bluetooth-state-manager';
import type { Bluetooth } from './bluetooth.types';
import { defineService } from './service';

export const bluetooth = defineService<Bluetooth>(() => ({
  getState: () => BluetoothStateManager.getState(),
  addListener: (listener) => BluetoothStateManager.addListener(listener, false),
}));
