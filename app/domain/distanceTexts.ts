import { toNumber } from '../localization/numbers';

/** Not converted. */
export function getFormattedDistance(value: number, unit: string, decimals = 1): string {
  return `${toNumber(value, decimals)} ${unit}`;
}
