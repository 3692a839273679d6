import { ActionTypes } from './actionTypes';
import type { ControlFlowAction, ControlFlowEvent } from './controlFlowNames';
import { type OdometerReadingModalParams, odometerReadingModalParams } from './odometerReadingModalParams';
import type { SheetName } from './slices/sheetsSlice';

/**
 * Tells the control flow what has happened. It alone chooses the next step of a start, a sign-in or a question for a
 * permission, and nobody waits for it.
 */
export const controlFlowEvent = (event: ControlFlowEvent, data?: object) => ({
  type: ActionTypes.CONTROL_FLOW_EVENT,
  event,
  data,
});
export const setControlFlowEvent = (event: ControlFlowEvent) => ({ type: ActionTypes.SET_CONTROL_FLOW_EVENT, event });
export const setControlFlowAction = (action?: ControlFlowAction) => ({
  type: ActionTypes.SET_CONTROL_FLOW_ACTION,
  action,
});
export const initUserAndPermissionsDone = () => ({ type: ActionTypes.INIT_USER_AND_PERMISSIONS_DONE });
export const controlReset = () => ({ type: ActionTypes.CONTROL_RESET });

/** The phone's Bluetooth was switched. */
export const bluetoothChanged = (bluetoothState: boolean) => ({
  type: ActionTypes.SET_BLUETOOTH_STATE,
  payload: { bluetoothState },
});
/** Puts it into the store; `bluetoothChanged` leads to it. */
export const setBluetoothState = (bluetoothState: boolean) => ({ type: ActionTypes.BLUETOOTH_STATE, bluetoothState });

export const unreviewedCountUpdated = (count: number) => ({ type: ActionTypes.UPDATE_UNREVIEWED_COUNT, count });

export const sheetUnavailable = (name: SheetName) => ({ type: ActionTypes.SHEET_UNAVAILABLE, name });
export const setVehicleModalVisible = (visible: boolean) => ({ type: ActionTypes.SET_VEHICLE_MODAL_VISIBLE, visible });
export const setMonthModalVisible = (visible: boolean) => ({ type: ActionTypes.SET_MONTH_MODAL_VISIBLE, visible });
export const setTripListFilterModalVisible = (visible: boolean) => ({
  type: ActionTypes.SET_TRIP_LIST_FILTER_MODAL_VISIBLE,
  visible,
});
export const setOdometerReadingModalVisible = (visible: boolean, params?: OdometerReadingModalParams) => {
  if (visible && params) {
    odometerReadingModalParams.set(params);
  }
  return { type: ActionTypes.SET_ODOMETER_READING_MODAL_VISIBLE, visible, params };
};
export const setWorkHoursModalVisible = (visible: boolean) => ({
  type: ActionTypes.SET_WORK_HOURS_MODAL_VISIBLE,
  visible,
});
export const showAppReviewModal = (context: string) => ({
  type: ActionTypes.SET_APP_REVIEW_MODAL_VISIBILITY,
  visible: true,
  context,
});
export const hideAppReviewModal = () => ({ type: ActionTypes.SET_APP_REVIEW_MODAL_VISIBILITY, visible: false });
export const setPauseAutoTrackingModalVisible = (visible: boolean) => ({
  type: ActionTypes.SET_PAUSE_AUTO_TRACKING_MODAL_VISIBLE,
  visible,
});
export const setWorkHoursPromotionModalVisible = (visible: boolean, mode?: string) => ({
  type: ActionTypes.SET_WORK_HOURS_PROMOTION_MODAL_VISIBLE,
  visible,
  mode,
});
export const setPromoteWebBulkEditModalVisible = (visible: boolean) => ({
  type: ActionTypes.SET_PROMOTE_WEB_BULK_EDIT_MODAL_VISIBLE,
  visible,
});
export const setSplitTripModalTripId = (tripId?: string) => ({
  type: ActionTypes.SET_SPLIT_TRIP_MODAL_TRIP_ID,
  tripId,
});
export const setTagsModalTripId = (tripId?: string) => ({ type: ActionTypes.SET_TAGS_MODAL_TRIP_ID, tripId });
