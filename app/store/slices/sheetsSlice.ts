import { type PermissionContext, PermissionKind } from '../../foundation/enumerations';
import type { StoreAction } from '../actions';
import { type Changes, reduceSlice } from './reduceSlice';

/** Sheets and menus that can open above any screen. Those that ask for a permission are named by its kind. */
export type SheetName =
  | 'vehicle'
  | 'month'
  | 'tripListFilter'
  | 'odometerReading'
  | 'workHours'
  | 'appReview'
  | 'pauseAutoTracking'
  | 'workHoursPromotion'
  | 'promoteWebBulkEdit'
  | 'splitTrip'
  | 'tags'
  | PermissionKind;

export interface SheetsState {
  openSheet: SheetName | undefined;
  // What a sheet was opened with stays until it opens again, so that it doesn't change while it slides away.
  /** Where the open permission sheet was asked for; shared by all of them. */
  permissionModalContext: PermissionContext | undefined;
  appReviewModalContext: string | undefined;
  workHoursPromotionModalMode: string | undefined;
  splitTripModalTripId: string | undefined;
  tagsModalTripId: string | undefined;
}

const INITIAL: SheetsState = {
  openSheet: undefined,
  permissionModalContext: undefined,
  appReviewModalContext: undefined,
  workHoursPromotionModalMode: undefined,
  splitTripModalTripId: undefined,
  tagsModalTripId: undefined,
};

/** Opening one closes the one before; closing one leaves another one alone that has opened since. */
const turn = (name: SheetName, visible: boolean, { openSheet }: SheetsState): Partial<SheetsState> => ({
  openSheet: visible ? name : openSheet === name ? undefined : openSheet,
});

const change =
  (name: SheetName) =>
  ({ visible }: { visible: boolean }, state: SheetsState) =>
    turn(name, visible, state);

const changePermissionSheet =
  (kind: PermissionKind) =>
  ({ visible, context }: { visible: boolean; context?: PermissionContext }, state: SheetsState) => ({
    ...turn(kind, visible, state),
    permissionModalContext: context,
  });

const CHANGES: Changes<SheetsState> = {
  CONTROL_RESET: () => INITIAL,
  SHEET_UNAVAILABLE: ({ name }, state) => turn(name, false, state),
  SET_VEHICLE_MODAL_VISIBLE: change('vehicle'),
  SET_MONTH_MODAL_VISIBLE: change('month'),
  SET_TRIP_LIST_FILTER_MODAL_VISIBLE: change('tripListFilter'),
  SET_ODOMETER_READING_MODAL_VISIBLE: change('odometerReading'),
  SET_WORK_HOURS_MODAL_VISIBLE: change('workHours'),
  SET_PAUSE_AUTO_TRACKING_MODAL_VISIBLE: change('pauseAutoTracking'),
  SET_PROMOTE_WEB_BULK_EDIT_MODAL_VISIBLE: change('promoteWebBulkEdit'),
  SET_APP_REVIEW_MODAL_VISIBILITY: ({ visible, context }, state) => ({
    ...turn('appReview', visible, state),
    appReviewModalContext: context ?? state.appReviewModalContext,
  }),
  SET_WORK_HOURS_PROMOTION_MODAL_VISIBLE: ({ visible, mode }, state) => ({
    ...turn('workHoursPromotion', visible, state),
    workHoursPromotionModalMode: mode ?? state.workHoursPromotionModalMode,
  }),
  SET_SPLIT_TRIP_MODAL_TRIP_ID: ({ tripId }, state) => ({
    ...turn('splitTrip', Boolean(tripId), state),
    splitTripModalTripId: tripId ?? state.splitTripModalTripId,
  }),
  SET_TAGS_MODAL_TRIP_ID: ({ tripId }, state) => ({
    ...turn('tags', Boolean(tripId), state),
    tagsModalTripId: tripId ?? state.tagsModalTripId,
  }),
  SET_NOTIFICATION_PERMISSION_MODAL_VISIBILITY: changePermissionSheet(PermissionKind.NOTIFICATION),
  SET_MOTION_PERMISSION_MODAL_VISIBILITY: changePermissionSheet(PermissionKind.MOTION),
  SET_LOCATION_PERMISSION_MODAL_VISIBILITY: changePermissionSheet(PermissionKind.LOCATION),
  SET_BLUETOOTH_PERMISSION_MODAL_VISIBILITY: changePermissionSheet(PermissionKind.BLUETOOTH),
  SET_BLUETOOTH_ENABLE_CONFIGURATION_MODAL_VISIBILITY: changePermissionSheet(PermissionKind.BLUETOOTH_ENABLE),
  SET_LOCATION_ENABLE_CONFIGURATION_MODAL_VISIBILITY: changePermissionSheet(PermissionKind.LOCATION_ENABLE),
  SET_DISABLE_BATTERY_OPTIMIZATION_PERMISSION_MODAL_VISIBILITY: changePermissionSheet(
    PermissionKind.BATTERY_OPTIMIZATION,
  ),
};

export function sheetsReducer(state = INITIAL, action: StoreAction): SheetsState {
  return reduceSlice(state, action, CHANGES);
}

/** For `useSelector`. */
export const isSheetOpen =
  (name: SheetName) =>
  ({ sheets }: { sheets: SheetsState }) =>
    sheets.openSheet === name;
