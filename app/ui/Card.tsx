import type { ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { Color } from './colors';
import { ShadowStyle } from './shadows';
import { CornerRadius, Spacing } from './sizes';

const CARD_COLORS = {
  background: { background: Color.backgroundScreenPrimary, border: Color.borderNeutral },
  surface: { background: Color.backgroundElevated, border: Color.borderNeutral },
  highlighted: { background: Color.backgroundElevated, border: Color.interactiveAccent },
  dangerLight: { background: Color.backgroundSentimentNegative, border: Color.backgroundSentimentNegative },
};
const PADDING = { small: Spacing.s03, medium: Spacing.s05, large: Spacing.s06 };

export function CardStyle(
  type: keyof typeof CARD_COLORS,
  size: keyof typeof PADDING = 'medium',
  border = false,
  rounded = false,
  shadow = false,
): ViewStyle {
  return {
    padding: PADDING[size],
    borderRadius: rounded ? CornerRadius.default : 0,
    backgroundColor: CARD_COLORS[type].background,
    ...(border && { borderWidth: 1, borderColor: CARD_COLORS[type].border }),
    ...(shadow && ShadowStyle.level1),
  };
}

interface CardProps {
  type: keyof typeof CARD_COLORS;
  size?: keyof typeof PADDING;
  border?: boolean;
  rounded?: boolean;
  shadow?: boolean;
  marginStyle?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

export function Card({ type, size, border, rounded, shadow, marginStyle, children }: CardProps) {
  return <View style={[CardStyle(type, size, border, rounded, shadow), marginStyle]}>{children}</View>;
}
