import { DateValueStorage } from '../database/singleValueStorage';
import { now } from '../foundation/clock';
import { hoursSince } from '../foundation/dates';
import { logError } from '../foundation/log';
import { StorageKey } from '../foundation/storageKeys';
import { t } from '../localization/translations';
import { generateNotificationId, sendLocalNotification } from './localNotifications';
import { NotificationStore } from './notificationStore';
import { NotificationConstants } from './notificationTypes';

// What tracking tells a person who isn't looking at the app. None of it throws.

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

/** At most once an hour. */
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
    logError(error, 'trackingNotifications # sendBluetoothOffNotification');
  }
}

export function sendAutoTrackingDisabledDueToInsufficientPermissionsNotification(): void {
  sendLocalNotification({
    id: generateNotificationId(),
    title: t('auto-tracking.turned_off_insufficient_permissions_title'),
    body: t('auto-tracking.turned_off_insufficient_permissions_text'),
  });
}
