import { isAndroid, isIos } from '../foundation/platformFacts';
import type { Insets } from '../platform/safeArea.types';

export const PRIMARY_HEADER_NAVIGATION_HEIGHT = 72;
export const SECONDARY_HEADER_NAVIGATION_HEIGHT = 45;

/** Containers pass these to their views, so that the views don't have to ask for the platform. */
export const PLATFORM_PROPS = { isAndroid: isAndroid(), isIos: isIos() };

/** The height of a header with two rows. */
export function getTripListHeaderHeight(insets: Insets): number {
  return (isAndroid() ? 109 : 97) + insets.top;
}
