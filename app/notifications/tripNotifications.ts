import type { TripRecord } from '../database/schemas/trip';
import { DateValueStorage } from '../database/singleValueStorage';
import { TripTypeId } from '../database/tripCodes';
import { getAddressPartFromFormattedAddress } from '../domain/addressTexts';
import { isEstimatedTrip } from '../domain/estimatedRoute';
import { addCurrencyUnit, getTripAmount } from '../domain/reimbursementTexts';
import { getLocation } from '../domain/savedLocations';
import { getTripLimits } from '../domain/tripLimits';
import { getTripTypeName } from '../domain/tripTypeNames';
import { getVehicle } from '../domain/vehicles';
import { now } from '../foundation/clock';
import { hoursSince } from '../foundation/dates';
import { logError } from '../foundation/log';
import { StorageKey } from '../foundation/storageKeys';
import { distanceToDisplayNumber } from '../localization/numbers';
import { t } from '../localization/translations';
import { generateNotificationId, removeTripStartNotification, sendLocalNotification } from './localNotifications';
import { NotificationStore } from './notificationStore';
import { NotificationConstants } from './notificationTypes';

// Notifications for users who aren't looking at the app: about their trips, and about problems that prevent recording.
// None of these functions throws.

export function sendDeviceStartedTripNotification(tripId: string): void {
  sendTripStartedNotification(
    tripId,
    t('devices.auto_start_notification_title'),
    t('devices.auto_start_notification_message'),
  );
}

export function sendMotionStartedTripNotification(tripId: string): void {
  sendTripStartedNotification(
    tripId,
    t('motion.auto_start_notification_title'),
    t('motion.auto_start_notification_message'),
  );
}

function sendTripStartedNotification(tripId: string, title: string, body: string): void {
  const id = generateNotificationId();
  NotificationStore.addTripStartNotificationId(tripId, id);
  sendLocalNotification({ id, title, body }, { type: NotificationConstants.NOTIFICATION_TYPE_TRIP_STARTED });
}

/** Notifies the user that a trip has ended, unless they ended it themselves. */
export function sendStoppedTripNotification(stoppedByUser: boolean, trip: TripRecord): void {
  const vehicle = stoppedByUser ? undefined : getVehicle(trip.vehicleId);
  if (!vehicle) {
    if (!stoppedByUser) {
      logError(new Error('null vehicle from id'), 'tripNotifications # sendStoppedTripNotification');
    }
    return;
  }
  const { distance, reimbursementSubunit } = trip;
  const { reimbursement, currencyOptions } = getTripAmount(trip);
  const unit = vehicle.distanceUnit ?? '';
  const length = distanceToDisplayNumber(distance, distance > 0 && distance < 1000 ? 2 : 0);
  sendTripStopped(
    trip.id,
    trip.tripTypeId ?? TripTypeId.BUSINESS,
    reimbursementSubunit && currencyOptions ? addCurrencyUnit(currencyOptions, reimbursement) : '',
    {
      distance: isEstimatedTrip(trip, unit) ? `≈ ${length}` : length,
      unit,
      startLocationName: getPlaceName(trip.startLocationId, trip.startLocationPlaceholder),
      stopLocationName: getPlaceName(trip.stopLocationId, trip.stopLocationPlaceholder),
    },
  );
}

/** Formatted for display. */
export interface StoppedTripTexts {
  distance: string;
  unit: string;
  startLocationName: string;
  stopLocationName: string;
}

export function sendTripStopped(
  tripId: string,
  tripTypeId: number,
  reimbursement: string,
  { distance, unit, ...places }: StoppedTripTexts,
): void {
  const title = t('trips.tracking.trip_ended_notification.title', {
    distance,
    unit,
    reimbursement: reimbursement && `(${reimbursement})`,
  });
  const body = t('trips.tracking.trip_ended_notification.text', {
    ...places,
    tripTypeName: getTripTypeName(tripTypeId) ?? '',
  });
  const id = generateNotificationId();
  NotificationStore.addTripStopNotificationId(tripId, id);
  sendLocalNotification(
    { id, title, body },
    { type: NotificationConstants.NOTIFICATION_TYPE_TRIP_STOPPED, tripId },
    tripTypeId === TripTypeId.PRIVATE ? 'IOS_CATEGORY_PRIVATE_TRIP_STOPPED' : 'IOS_CATEGORY_BUSINESS_TRIP_STOPPED',
  );
}

function getPlaceName(locationId: string | null, placeholder: string | null): string {
  const location = locationId ? getLocation(locationId) : undefined;
  const name = location?.name || location?.address;
  if (name) {
    return name;
  }
  return placeholder ? `"${getAddressPartFromFormattedAddress(placeholder)}"` : t('locations.unknown_location');
}

/** Replaces the previous notification, which gives an outdated number of minutes until the trip ends. */
export function sendInactivityNotification({ id: tripId }: Pick<TripRecord, 'id'>, inactiveMillis: number): void {
  const minutes = Math.round((getTripLimits().TRIP_INACTIVE_TIMEOUT - inactiveMillis) / 60_000);
  removeTripStartNotification(tripId);
  const id = generateNotificationId();
  NotificationStore.addTripStartNotificationId(tripId, id);
  sendLocalNotification(
    {
      id,
      title: t('trips.tracking.inactive_notification.title'),
      body: t('trips.tracking.inactive_notification.detailed_text', { minutesUntilStop: Math.max(0, minutes) }),
    },
    { type: NotificationConstants.NOTIFICATION_TYPE_INACTIVITY, tripId },
    'IOS_CATEGORY_INACTIVITY',
  );
}

/** Notifies the user at most once an hour. */
export function sendBluetoothOffNotification(): void {
  try {
    const storage = new DateValueStorage(StorageKey.LATEST_BLUETOOTH_OFF_NOTIFICATION);
    const latest = storage.get();
    if (latest && hoursSince(latest) < 1) {
      return;
    }
    storage.set(now());
    sendLocalNotification({
      id: generateNotificationId(),
      title: t('devices.bluetooth_is_off_title'),
      body: t('devices.bluetooth_is_off_text'),
    });
  } catch (error) {
    logError(error, 'tripNotifications # sendBluetoothOffNotification');
  }
}

export function sendAutoTrackingDisabledDueToInsufficientPermissionsNotification(): void {
  sendLocalNotification({
    id: generateNotificationId(),
    title: t('auto-tracking.turned_off_insufficient_permissions_title'),
    body: t('auto-tracking.turned_off_insufficient_permissions_text'),
  });
}
