import { isAndroid, isIos } from '../foundation/platformFacts';
import type { Insets } from '../platform/safeArea.types';

export const PRIMARY_HEADER_NAVIGATION_HEIGHT = 72;
export const SECONDARY_HEADER_NAVIGATION_HEIGHT = 45;

/** Containers hand these to their views, which ask for nothing themselves. */
export const PLATFORM_PROPS = { isAndroid: isAndroid(), isIos: isIos() };

/** Of screens whose lists have a second row in their header. */
export function getTripListHeaderHeight(insets: Insets): number {
  return (isAndroid() ? 109 : 97) + insets.top;
}
