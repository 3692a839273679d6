import { convertDistance } from '../../app/domain/convertDistance';
import type { Change } from './readChange';

type Trip = Readonly<Record<string, unknown>>;

/**
 * What a phone changed of a trip, with its distance in the unit in which the trip is counted here: another phone may have
 * given it another vehicle. `getUnit` knows that of a vehicle, and `seenUnit` is that of the one which the phone last saw.
 */
export function convertDistances(
  changes: readonly Change[],
  unit: string,
  getUnit: (trip: Trip) => string,
  seenUnit = unit,
): Change[] {
  const ownVehicle = changes.findLast(({ attributes }) => 'vehicleId' in attributes)?.attributes;
  return changes.map((change) => {
    const { distance } = change.attributes;
    const given = change.distanceUnit ?? (ownVehicle ? getUnit(ownVehicle) : seenUnit);
    return typeof distance === 'number'
      ? { ...change, attributes: { ...change.attributes, distance: convertDistance(distance, given, unit) } }
      : change;
  });
}
