import type { VehicleRecord } from '../database/schemas/vehicle';
import {
  doesOdometerReadingExistForVehicleAndDate,
  getFirstOdometerReadingAfterDate,
  getLatestOdometerReadingBeforeDate,
  isOdometerReadingOverlapping,
} from '../domain/odometer';
import { type TranslationKey, t } from '../localization/translations';
import { alerts } from '../platform/alerts';

interface OdometerReadingDraft {
  /** Of the stored reading that is edited. */
  id?: string;
  readAt: Date;
  /** In whole thousandths of the vehicle's unit. */
  value: number;
  vehicle: Pick<VehicleRecord, 'id' | 'distanceUnit'>;
}

/** "suspicious" when the trips say that the odometer must have shown more. Tells the person why a reading is refused. */
export function checkOdometerReading(draft: OdometerReadingDraft): 'good' | 'suspicious' | 'refused' {
  const { id, readAt, value, vehicle } = draft;
  if (value === 0) {
    return refuse('reading_too_small');
  }
  if (!id && doesOdometerReadingExistForVehicleAndDate(vehicle.id, readAt)) {
    return refuse('reading_vehicle_date_not_unique', 'reading_vehicle_date_not_unique_warning');
  }
  const previous = getLatestOdometerReadingBeforeDate(vehicle.id, readAt, id);
  if (previous && toTenths(value) < toTenths(previous.reading)) {
    return refuse('reading_too_small', 'reading_too_small_warning');
  }
  const next = getFirstOdometerReadingAfterDate(vehicle.id, readAt, id);
  if (next && toTenths(value) > toTenths(next.reading)) {
    return refuse('reading_too_big', 'reading_too_big_warning');
  }
  return isOdometerReadingOverlapping(value, vehicle, readAt, id) ? 'suspicious' : 'good';
}

/** What an odometer shows. A reading that the app proposed is more exact. */
const toTenths = (reading: number) => Math.round(reading / 100);

type Text<Key = TranslationKey> = Key extends `settings.odometer.odometer_readings.${infer Name}` ? Name : never;

function refuse(title: Text, message?: Text): 'refused' {
  const getText = (name: Text) => t(`settings.odometer.odometer_readings.${name}`);
  alerts().show(getText(title), message && getText(message));
  return 'refused';
}
