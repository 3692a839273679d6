import type { ViewStyle } from 'react-native';
import { Color, DEPRECATED_Opacity } from './colors';

const { DEPRECATED_dropShadow } = DEPRECATED_Opacity;

/** From flat to high above the screen. */
export const ShadowStyle = {
  none: shadow(Color.transparent, 0, 0, 0, 0),
  level1: shadow(Color.DEPRECATED_shadowColor, 4, 0.15, 1, 1),
  level2: shadow(Color.DEPRECATED_shadowColor, 6, DEPRECATED_dropShadow, 4, 2),
  level3: shadow(Color.DEPRECATED_shadowColor, 16, DEPRECATED_dropShadow, 8, 3),
} as const;

function shadow(shadowColor: string, shadowRadius: number, shadowOpacity: number, down: number, elevation: number) {
  return {
    shadowColor,
    shadowRadius,
    shadowOpacity,
    shadowOffset: { width: 0, height: down },
    elevation,
  } satisfies ViewStyle;
}
