import { runtime } from '../platform/runtime';

/** For this window width the sizes are drawn as they are written. */
const DESIGN_WIDTH = 375;
const MAX_FACTOR = 1.2;

/** Read once: sizes that changed with the window would take every style with them. */
const pixelRatio = runtime().getPixelRatio();
const factor = Math.min(runtime().getWindowWidth() / DESIGN_WIDTH || 1, MAX_FACTOR);

/** Fits a size to the phone's width. Gives whole points. */
export function scale(size: number): number {
  return Math.round(Math.round(size * factor * pixelRatio) / pixelRatio);
}

export function scaleAll<Name extends string>(sizes: Record<Name, number>): Readonly<Record<Name, number>> {
  return Object.fromEntries(Object.entries<number>(sizes).map(([name, size]) => [name, scale(size)])) as Record<
    Name,
    number
  >;
}
