import type { OdometerReadingRecord } from '../database/schemas/odometerReading';
import type { VehicleRecord } from '../database/schemas/vehicle';
import { now } from '../foundation/clock';
import { dateToJson, isToday, jsonToNullableDate } from '../foundation/dates';
import { keyValueStorage } from '../foundation/keyValueStorage';
import { StorageKey } from '../foundation/storageKeys';
import { sendOdometerReadingReminderNotification } from './localNotifications';

/** Reminds at most once a day, whatever the vehicle. */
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
