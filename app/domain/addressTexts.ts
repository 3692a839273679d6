import type { TripRecord } from '../database/schemas/trip';

/** What stands before the first comma: the street and number. */
export function getAddressPartFromFormattedAddress(text: string): string {
  return text.split(',', 1)[0] ?? '';
}

/** The texts that stand for places without a saved location, each cut into its two lines. */
export function splitTripPlaceholders(trip: Pick<TripRecord, 'startLocationPlaceholder' | 'stopLocationPlaceholder'>) {
  return {
    start: splitPlaceholder(trip.startLocationPlaceholder),
    stop: splitPlaceholder(trip.stopLocationPlaceholder),
  };
}

function splitPlaceholder(text: string | null): { address: string; zipcity: string } {
  const separator = text && text.indexOf('\n') > 0 ? '\n' : ', ';
  const [address = '', zipcity = ''] = (text ?? '').split(separator);
  return { address, zipcity: zipcity.trim() };
}
