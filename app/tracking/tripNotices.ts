import type { TripRecord } from '../database/schemas/trip';
import { START_TYPE, TripTypeId } from '../database/tripCodes';
import { getAddressPartFromFormattedAddress } from '../domain/addressTexts';
import { getCurrencyOptions } from '../domain/currencies';
import { getReimbursementDisplayString } from '../domain/reimbursementTexts';
import { getLocation } from '../domain/savedLocations';
import { getTripLimits } from '../domain/tripLimits';
import { getTripTypeName } from '../domain/tripTypeNames';
import { getVehicle } from '../domain/vehicles';
import { AppStateName, currentAppState } from '../foundation/appState';
import { now } from '../foundation/clock';
import { deserializeDate, millisSince, serializeDate } from '../foundation/dates';
import { keyValueStorage } from '../foundation/keyValueStorage';
import { logError } from '../foundation/log';
import { LogItemType } from '../foundation/logItem';
import { StorageKey } from '../foundation/storageKeys';
import { distanceToDisplayNumber } from '../localization/numbers';
import { t } from '../localization/translations';
import {
  generateNotificationId,
  removeTripStartNotification,
  sendLocalNotification,
} from '../notifications/localNotifications';
import { NotificationStore } from '../notifications/notificationStore';
import { NotificationConstants } from '../notifications/notificationTypes';
import { alerts } from '../platform/alerts';
import type { SdkLocation } from '../platform/locationSdk.types';
import * as TripLog from '../sensing/tripLog';

// What the tracking engine tells or asks the person about a trip.

const LOW_BATTERY = 0.15;

/** Calls one of the two. Who said no is left in peace for some minutes, in which the answer stays no. */
export function showAlertToStartTrip(startType: number, onYes: () => void, onNo: () => void): void {
  const key = StorageKey.LATEST_CHECK_TO_START_TRIP;
  const stored = keyValueStorage.get(key);
  const declinedAt = stored && (deserializeDate(stored) ?? new Date(0));
  if (declinedAt && Math.abs(millisSince(declinedAt)) <= getTripLimits().TIME_BETWEEN_CHECKTOSTART_ALERTS) {
    onNo();
    return;
  }
  keyValueStorage.remove(key);
  const group = startType === START_TYPE.DEVICE ? 'devices' : 'motion';
  alerts().show(t(`${group}.auto_start_alert_title`), t(`${group}.auto_start_alert_message`), [
    {
      text: t('buttons.no_next_time'),
      onPress() {
        keyValueStorage.set(key, serializeDate(now()));
        onNo();
      },
    },
    {
      text: t('buttons.yes_right_away'),
      onPress() {
        keyValueStorage.remove(key);
        onYes();
      },
    },
  ]);
}

/** Who ended the trip needs no word of it. */
export function sendStoppedTripNotification(stoppedByUser: boolean, trip: TripRecord): void {
  const vehicle = stoppedByUser ? undefined : getVehicle(trip.vehicleId);
  if (!vehicle) {
    if (!stoppedByUser) {
      logError(new Error('null vehicle from id'), 'tripNotices # sendStoppedTripNotification');
    }
    return;
  }
  const { distance, reimbursementSubunit } = trip;
  const currency = getCurrencyOptions(vehicle.countryId ?? 'US') ?? getCurrencyOptions('US');
  sendTripStopped(
    trip.id,
    trip.tripTypeId ?? TripTypeId.BUSINESS,
    reimbursementSubunit ? getReimbursementDisplayString(reimbursementSubunit, currency) : '',
    {
      distance: distanceToDisplayNumber(distance, distance > 0 && distance < 1000 ? 2 : 0),
      unit: vehicle.distanceUnit ?? '',
      startLocationName: getPlaceName(trip.startLocationId, trip.startLocationPlaceholder),
      stopLocationName: getPlaceName(trip.stopLocationId, trip.stopLocationPlaceholder),
    },
  );
}

/** As people read them. */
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
  removeTripStartNotification(tripId);
}

function getPlaceName(locationId: string | null, placeholder: string | null): string {
  const location = locationId ? getLocation(locationId) : undefined;
  const name = location?.name || location?.address;
  if (name) {
    return name;
  }
  return placeholder ? `"${getAddressPartFromFormattedAddress(placeholder)}"` : t('locations.unknown_location');
}

export function sendInactivityNotification({ id: tripId }: Pick<TripRecord, 'id'>, inactiveMillis: number): void {
  const minutes = Math.round((getTripLimits().TRIP_INACTIVE_TIMEOUT - inactiveMillis) / 60_000);
  sendLocalNotification(
    {
      id: generateNotificationId(),
      title: t('trips.tracking.inactive_notification.title'),
      body: t('trips.tracking.inactive_notification.detailed_text', { minutesUntilStop: Math.max(0, minutes) }),
    },
    { type: NotificationConstants.NOTIFICATION_TYPE_INACTIVITY, tripId },
    'IOS_CATEGORY_INACTIVITY',
  );
}

/** A trip ends with the phone's battery. */
export function showAlertLowBatteryIfNecessary(tripId: string, { battery }: Pick<SdkLocation, 'battery'>): void {
  const isLow = battery?.level >= 0 && battery.level < LOW_BATTERY && !battery.is_charging;
  if (isLow && currentAppState() === AppStateName.ACTIVE) {
    alerts().show(t('trips.tracking.battery_low_warning_title'), t('trips.tracking.battery_low_warning'));
    TripLog.write(tripId, LogItemType.BATTERY, battery);
  }
}
