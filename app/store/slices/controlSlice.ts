import type { LiveRecord } from '../../database/engine/types';
import type { DeviceRecord } from '../../database/schemas/device';
import type { CurrencyOptions } from '../../domain/currencies';
import type { PermissionContext } from '../../foundation/enumerations';
import type { DiscoveredBeacon } from '../../platform/beaconScanning.types';
import type { StoreAction } from '../actions';
import type { ControlFlowAction, ControlFlowEvent } from '../controlFlowNames';
import { type Changes, reduceSlice } from './reduceSlice';

/** What the app shows above all screens, and what the control flow remembers. */
export interface ControlState {
  bluetoothState: boolean;
  inputIsValid: boolean;
  /** True for a moment, in which the screen on top saves and leaves. */
  navigateBackPress: boolean;
  /** The found beacon and the registered one that a person is connecting. */
  selectedActualBeacon: DiscoveredBeacon | undefined;
  selectedRealmBeacon: LiveRecord<DeviceRecord> | undefined;
  /** How amounts are written in the country of the current vehicle. */
  currencyOptions: CurrencyOptions | undefined;
  /** The person's services and the questions for permissions are done with. */
  initUserAndPermissionsDone: boolean;
  controlFlowCurrentEvent: ControlFlowEvent | undefined;
  controlFlowCurrentAction: ControlFlowAction | undefined;
  controlFlowPreviousEvent: ControlFlowEvent | undefined;
  controlFlowPreviousAction: ControlFlowAction | undefined;
  showNotificationPermission: boolean;
  showMotionPermission: boolean;
  showLocationPermission: boolean;
  showBluetoothPermission: boolean;
  showBluetoothEnableConfiguration: boolean;
  showLocationEnableConfiguration: boolean;
  showDisableBatteryOptimizationPermission: boolean;
  showSettingsPermission: boolean;
  showVehicleModal: boolean;
  showMonthModal: boolean;
  showTripListFilterModal: boolean;
  /** Where the open permission sheet was asked for; shared by all of them. */
  permissionModalContext: PermissionContext | undefined;
  trackingPermissionsGranted: boolean;
  isOdometerReadingModalVisible: boolean;
  isWorkHoursModalVisible: boolean;
  autoTrackingPrefsShown: boolean | undefined;
  /** What was pressed in the header of a server page. */
  webViewCustomItemPress: unknown;
  webViewMenuItemPress: number;
  /** Like `navigateBackPress`, for a press on save. */
  saveResource: boolean;
  unreviewedTripsCount: number | undefined;
  isAppReviewModalVisible: boolean;
  appReviewModalContext: string | undefined;
  isPauseAutoTrackingModalVisible: boolean;
  isWorkHoursPromotionModalVisible: boolean | undefined;
  isPromoteWebReportingModalVisible: boolean;
  isPromoteWebBulkEditModalVisible: boolean;
  workHoursPromotionModalMode: string | undefined;
  /** The modal is open while there is an id. */
  splitTripModalTripId: string | undefined;
  tagsModalTripId: string | undefined;
}

const NO_PERMISSION_SHEETS = {
  showNotificationPermission: false,
  showMotionPermission: false,
  showLocationPermission: false,
  showBluetoothPermission: false,
  showBluetoothEnableConfiguration: false,
  showLocationEnableConfiguration: false,
  showDisableBatteryOptimizationPermission: false,
  showSettingsPermission: false,
};

const INITIAL: ControlState = {
  bluetoothState: false,
  inputIsValid: false,
  navigateBackPress: false,
  selectedActualBeacon: undefined,
  selectedRealmBeacon: undefined,
  currencyOptions: undefined,
  initUserAndPermissionsDone: false,
  controlFlowCurrentEvent: undefined,
  controlFlowCurrentAction: undefined,
  controlFlowPreviousEvent: undefined,
  controlFlowPreviousAction: undefined,
  ...NO_PERMISSION_SHEETS,
  showVehicleModal: false,
  showMonthModal: false,
  showTripListFilterModal: false,
  permissionModalContext: undefined,
  trackingPermissionsGranted: false,
  isOdometerReadingModalVisible: false,
  isWorkHoursModalVisible: false,
  autoTrackingPrefsShown: undefined,
  webViewCustomItemPress: undefined,
  webViewMenuItemPress: 0,
  saveResource: false,
  unreviewedTripsCount: undefined,
  isAppReviewModalVisible: false,
  appReviewModalContext: undefined,
  isPauseAutoTrackingModalVisible: false,
  isWorkHoursPromotionModalVisible: undefined,
  isPromoteWebReportingModalVisible: false,
  isPromoteWebBulkEditModalVisible: false,
  workHoursPromotionModalMode: undefined,
  splitTripModalTripId: undefined,
  tagsModalTripId: undefined,
};

const changeSheet =
  (flag: keyof typeof NO_PERMISSION_SHEETS) =>
  ({ visible, context }: { visible: boolean; context?: PermissionContext }) => ({
    [flag]: visible,
    permissionModalContext: context,
  });

const CHANGES: Changes<ControlState> = {
  // Bluetooth is on or off whoever is signed in.
  CONTROL_RESET: (_, { bluetoothState }) => ({ ...INITIAL, bluetoothState }),
  BLUETOOTH_STATE: ({ bluetoothState }) => ({ bluetoothState }),
  SET_INPUT_IS_VALID: ({ inputIsValid }) => ({ inputIsValid }),
  NAVIGATE_BACK_PRESS: () => ({ navigateBackPress: true }),
  END_NAVIGATE_BACK_PRESS: () => ({ navigateBackPress: false }),
  SAVE_RESOURCE_PRESS: () => ({ saveResource: true }),
  END_SAVE_RESOURCE_PRESS: () => ({ saveResource: false }),
  SET_SELECTED_ACTUAL_BEACON: ({ beacon }) => ({ selectedActualBeacon: beacon }),
  SET_SELECTED_REALM_BEACON: ({ device }) => ({ selectedRealmBeacon: device }),
  SET_LOCALIZATION_OPTIONS: ({ currencyOptions }) => ({ currencyOptions }),
  INIT_USER_AND_PERMISSIONS_DONE: () => ({ initUserAndPermissionsDone: true }),
  SET_CONTROL_FLOW_EVENT: ({ event }, { controlFlowCurrentEvent }) => ({
    controlFlowCurrentEvent: event,
    controlFlowPreviousEvent: controlFlowCurrentEvent,
  }),
  SET_CONTROL_FLOW_ACTION: ({ action }, { controlFlowCurrentAction }) => ({
    controlFlowCurrentAction: action,
    controlFlowPreviousAction: controlFlowCurrentAction,
  }),
  SET_TRACKING_PERMISSIONS_GRANTED: ({ granted }) => ({ trackingPermissionsGranted: granted }),
  SET_DID_SHOW_AUTO_TRACKING_PREFS: ({ shown }) => ({ autoTrackingPrefsShown: shown }),
  CUSTOM_HEADER_ITEM_PRESS: ({ customItem }) => ({ webViewCustomItemPress: customItem }),
  MENU_ITEM_PRESS: ({ pressIndex }) => ({ webViewMenuItemPress: pressIndex }),
  UPDATE_UNREVIEWED_COUNT: ({ count }) => ({ unreviewedTripsCount: count }),

  SET_VEHICLE_MODAL_VISIBLE: ({ visible }) => ({ showVehicleModal: visible }),
  SET_MONTH_MODAL_VISIBLE: ({ visible }) => ({ showMonthModal: visible }),
  SET_TRIP_LIST_FILTER_MODAL_VISIBLE: ({ visible }) => ({ showTripListFilterModal: visible }),
  SET_ODOMETER_READING_MODAL_VISIBLE: ({ visible }) => ({ isOdometerReadingModalVisible: visible }),
  SET_WORK_HOURS_MODAL_VISIBLE: ({ visible }) => ({ isWorkHoursModalVisible: visible }),
  SET_APP_REVIEW_MODAL_VISIBILITY: ({ visible, context }, state) => ({
    isAppReviewModalVisible: visible,
    appReviewModalContext: context ?? state.appReviewModalContext,
  }),
  SET_PAUSE_AUTO_TRACKING_MODAL_VISIBLE: ({ visible }) => ({ isPauseAutoTrackingModalVisible: visible }),
  SET_WORK_HOURS_PROMOTION_MODAL_VISIBLE: ({ visible, mode }, state) => ({
    isWorkHoursPromotionModalVisible: visible,
    workHoursPromotionModalMode: mode ?? state.workHoursPromotionModalMode,
  }),
  SET_PROMOTE_WEB_REPORTING_MODAL_VISIBLE: ({ visible }) => ({ isPromoteWebReportingModalVisible: visible }),
  SET_PROMOTE_WEB_BULK_EDIT_MODAL_VISIBLE: ({ visible }) => ({ isPromoteWebBulkEditModalVisible: visible }),
  SET_SPLIT_TRIP_MODAL_TRIP_ID: ({ tripId }) => ({ splitTripModalTripId: tripId }),
  SET_TAGS_MODAL_TRIP_ID: ({ tripId }) => ({ tagsModalTripId: tripId }),

  SET_NOTIFICATION_PERMISSION_MODAL_VISIBILITY: changeSheet('showNotificationPermission'),
  SET_MOTION_PERMISSION_MODAL_VISIBILITY: changeSheet('showMotionPermission'),
  SET_LOCATION_PERMISSION_MODAL_VISIBILITY: changeSheet('showLocationPermission'),
  SET_BLUETOOTH_PERMISSION_MODAL_VISIBILITY: changeSheet('showBluetoothPermission'),
  SET_BLUETOOTH_ENABLE_CONFIGURATION_MODAL_VISIBILITY: changeSheet('showBluetoothEnableConfiguration'),
  SET_LOCATION_ENABLE_CONFIGURATION_MODAL_VISIBILITY: changeSheet('showLocationEnableConfiguration'),
  SET_DISABLE_BATTERY_OPTIMIZATION_PERMISSION_MODAL_VISIBILITY: changeSheet('showDisableBatteryOptimizationPermission'),
  SET_SETTINGS_PERMISSION_MODAL_VISIBILITY: changeSheet('showSettingsPermission'),
  RESET_ALL_PERMISSION_MODAL_VISIBILITY: () => NO_PERMISSION_SHEETS,
};

export function controlReducer(state = INITIAL, action: StoreAction): ControlState {
  return reduceSlice(state, action, CHANGES);
}
