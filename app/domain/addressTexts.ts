import type { TripRecord } from '../database/schemas/trip';

/** What stands before the first comma: the street and number. */
export function getAddressPartFromFormattedAddress(text: string): string {
  return text.split(',', 1)[0] ?? '';
}

/**
 * The lines of a place in one. A town that stands for a place without a street is both its address and its postal
 * district, and is told once; not at all below a first line that says the same.
 */
export function joinAddress(parts: readonly (string | null | undefined)[], firstLine?: string | null): string {
  const text = [...new Set(parts.filter(Boolean))]
    // In some countries the town's state follows it: "Boise, Idaho".
    .filter((part, i, all) => !all[i + 1]?.startsWith(`${part}, `))
    .join(', ');
  return text === firstLine ? '' : text;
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
