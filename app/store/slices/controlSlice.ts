import type { LiveRecord } from '../../database/engine/types';
import type { DeviceRecord } from '../../database/schemas/device';
import type { CurrencyOptions } from '../../domain/currencies';
import type { DiscoveredBeacon } from '../../platform/beaconScanning.types';
import type { StoreAction } from '../actions';
import { type Changes, reduceSlice } from './reduceSlice';

/** What screens, their headers and the phone tell each other. */
export interface ControlState {
  bluetoothState: boolean;
  /** True for a moment, in which the screen on top saves and leaves. */
  navigateBackPress: boolean;
  /** The found beacon and the registered one that a person is connecting. */
  selectedActualBeacon: DiscoveredBeacon | undefined;
  selectedRealmBeacon: LiveRecord<DeviceRecord> | undefined;
  /** How amounts are written in the country of the current vehicle. */
  currencyOptions: CurrencyOptions | undefined;
  autoTrackingPrefsShown: boolean | undefined;
  /** What was pressed in the header of a server page. */
  webViewCustomItemPress: unknown;
  webViewMenuItemPress: number;
  /** Like `navigateBackPress`, for a press on save. */
  saveResource: boolean;
  unreviewedTripsCount: number | undefined;
}

const INITIAL: ControlState = {
  bluetoothState: false,
  navigateBackPress: false,
  selectedActualBeacon: undefined,
  selectedRealmBeacon: undefined,
  currencyOptions: undefined,
  autoTrackingPrefsShown: undefined,
  webViewCustomItemPress: undefined,
  webViewMenuItemPress: 0,
  saveResource: false,
  unreviewedTripsCount: undefined,
};

const CHANGES: Changes<ControlState> = {
  // Bluetooth is on or off whoever is signed in.
  CONTROL_RESET: (_, { bluetoothState }) => ({ ...INITIAL, bluetoothState }),
  BLUETOOTH_STATE: ({ bluetoothState }) => ({ bluetoothState }),
  NAVIGATE_BACK_PRESS: () => ({ navigateBackPress: true }),
  END_NAVIGATE_BACK_PRESS: () => ({ navigateBackPress: false }),
  SAVE_RESOURCE_PRESS: () => ({ saveResource: true }),
  END_SAVE_RESOURCE_PRESS: () => ({ saveResource: false }),
  SET_SELECTED_ACTUAL_BEACON: ({ beacon }) => ({ selectedActualBeacon: beacon }),
  SET_SELECTED_REALM_BEACON: ({ device }) => ({ selectedRealmBeacon: device }),
  SET_LOCALIZATION_OPTIONS: ({ currencyOptions }) => ({ currencyOptions }),
  SET_DID_SHOW_AUTO_TRACKING_PREFS: ({ shown }) => ({ autoTrackingPrefsShown: shown }),
  CUSTOM_HEADER_ITEM_PRESS: ({ customItem }) => ({ webViewCustomItemPress: customItem }),
  MENU_ITEM_PRESS: ({ pressIndex }) => ({ webViewMenuItemPress: pressIndex }),
  UPDATE_UNREVIEWED_COUNT: ({ count }) => ({ unreviewedTripsCount: count }),
};

export function controlReducer(state = INITIAL, action: StoreAction): ControlState {
  return reduceSlice(state, action, CHANGES);
}
