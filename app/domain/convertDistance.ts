export const RATIO_MILES_KILOMETERS = 1.609344;

/**
 * A trip's distance is counted in thousandths of its vehicle's unit. Whatever takes one over to another vehicle, or to and
 * from metres, which are thousandths of a kilometre, goes through here: phones and the server then get the same. What names
 * no unit counts in kilometres.
 */
export function convertDistance(distance: number, from?: string | null, to?: string | null): number {
  return Math.round((distance * getMetres(from)) / getMetres(to));
}

const getMetres = (unit?: string | null) => (unit === 'mi' ? RATIO_MILES_KILOMETERS : 1);
