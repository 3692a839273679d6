import type { OdometerReadingRecord } from '../database/schemas/odometerReading';
import type { TripRecord } from '../database/schemas/trip';
import type { VehicleRecord } from '../database/schemas/vehicle';
import { shouldShowOdometerReadingReminder } from '../domain/odometer';
import { getLatestOdometerReading } from '../domain/odometerQueries';
import { getVehicle } from '../domain/vehicles';
import { now } from '../foundation/clock';
import { dateToJson, isToday, jsonToNullableDate } from '../foundation/dates';
import { keyValueStorage } from '../foundation/keyValueStorage';
import { conlogTracking } from '../foundation/logUtil';
import { StorageKey } from '../foundation/storageKeys';
import { t } from '../localization/translations';
import { alerts } from '../platform/alerts';
import { getOdometerReminderTitle } from '../ui/settingsTexts';
import { sendOdometerReadingReminderNotification } from './localNotifications';

/**
 * Reminds the user to read the odometer when a trip has started automatically in the background. Takes the trip, or the
 * beacon that started it.
 */
export function showOdometerReadingReminderNotificationIfNecessary({
  vehicleId,
}: Pick<TripRecord, 'vehicleId'>): boolean {
  conlogTracking('showOdometerReadingReminderNotificationIfNecessary', { vehicleId });
  const vehicle = getVehicle(vehicleId);
  if (!vehicle || !shouldShowOdometerReadingReminder(vehicle.id)) {
    return false;
  }
  showOdometerReadingReminderNotification(vehicle, getLatestOdometerReading(vehicle.id));
  return true;
}

/** Reminds the user to read the odometer, but at most once a day, even if they use several vehicles. */
export function showOdometerReadingReminderNotification(
  vehicle: Pick<VehicleRecord, 'id' | 'odometerUsage'>,
  latestReading?: Pick<OdometerReadingRecord, 'readAt'>,
): void {
  const latest = jsonToNullableDate(keyValueStorage.get(StorageKey.LATEST_ODOMETER_READING_REMINDER_NOTIFICATION));
  if (!latest || !isToday(latest)) {
    sendOdometerReadingReminderNotification(vehicle, latestReading);
    keyValueStorage.set(StorageKey.LATEST_ODOMETER_READING_REMINDER_NOTIFICATION, dateToJson(now()));
  }
}

/** Asks for the odometer reading before a trip that the user starts by hand. Calls one of the two callbacks. */
export function showOdometerReadingReminderAlert(
  vehicle: Pick<VehicleRecord, 'name' | 'odometerUsage'>,
  latestReading: object | undefined,
  onLater: () => void,
  onNow: () => void,
): void {
  const message = latestReading
    ? t('settings.odometer.odometer_usage.reminder_text', { vehicleName: vehicle.name })
    : t('settings.odometer.odometer_usage.reminder_text_no_readings');
  alerts().show(getOdometerReminderTitle(vehicle.odometerUsage ?? undefined), message, [
    { text: t('buttons.later'), onPress: onLater },
    { text: t('buttons.ok_now'), onPress: onNow },
  ]);
}
