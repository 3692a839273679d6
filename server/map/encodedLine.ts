import type { Coordinate } from './geography';

/** The common short text for lines on maps: five decimals, latitude first, each point as its distance from the last. */
export function encodeLine(points: readonly Coordinate[]): string {
  let text = '';
  let last = [0, 0];
  for (const { lat, lon } of points) {
    const next = [Math.round(lat * 1e5), Math.round(lon * 1e5)];
    for (const [i, value] of next.entries()) {
      const step = value - (last[i] ?? 0);
      let rest = step < 0 ? -2 * step - 1 : 2 * step;
      for (; rest >= 32; rest = Math.floor(rest / 32)) {
        text += String.fromCharCode((rest % 32) + 32 + 63);
      }
      text += String.fromCharCode(rest + 63);
    }
    last = next;
  }
  return text;
}
