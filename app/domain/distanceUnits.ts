import { isDistanceUnit } from '../foundation/typeGuards';
import { getFormattedDistance } from './distanceTexts';
import { convertKilometersToMiles } from './distances';

/** From metres to what a trip stores: thousandths of the vehicle's unit. An unknown unit gives 0. */
export function getConvertedDistance(distance: number, unit?: string | null, round = true): number {
  if (!isDistanceUnit(unit)) {
    return 0;
  }
  const converted = unit === 'mi' ? convertKilometersToMiles(distance) : distance;
  return round ? Math.round(converted) : converted;
}

/** Short distances, those below `threshold`, are told in metres. */
export function getConvertedFormattedDistance(metres: number, unit: string, threshold: number): string {
  return metres < threshold
    ? `${metres} m`
    : getFormattedDistance(getConvertedDistance(metres / 1000, unit, false), unit);
}
