import { runtime } from '../platform/runtime';

/** For this width of the screen the sizes are drawn as they are written. */
const DESIGN_WIDTH = 375;
const MAX_FACTOR = 1.2;

/** Read once: sizes that changed with the window would take every style with them. */
const pixelRatio = runtime().getPixelRatio();
const getFactor = (width: number) => Math.min(width / DESIGN_WIDTH || 1, MAX_FACTOR);
const factor = getFactor(runtime().getScreenWidth());

/** How many times larger sizes are than on a phone as narrow as this window, such as one whose page is zoomed. */
export const tightness = factor / getFactor(runtime().getWindowWidth());

/** Fits a size to the width of the device's screen. Gives whole points. */
export function scale(size: number): number {
  return Math.round(Math.round(size * factor * pixelRatio) / pixelRatio);
}

export function scaleAll<Name extends string>(sizes: Record<Name, number>): Readonly<Record<Name, number>> {
  return Object.fromEntries(Object.entries<number>(sizes).map(([name, size]) => [name, scale(size)])) as Record<
    Name,
    number
  >;
}
