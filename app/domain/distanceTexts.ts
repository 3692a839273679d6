/** Not converted, and with a decimal point in every language. */
export function getFormattedDistance(value: number, unit: string, decimals = 1): string {
  return `${value.toFixed(decimals)} ${unit}`;
}
