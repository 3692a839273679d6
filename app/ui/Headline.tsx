import type { ReactNode } from 'react';
import type { StyleProp, TextStyle } from 'react-native';
import { Text } from './Text';
import { HeadlineDisplaySizeStyles, HeadlineSizeStyles, HeadlineTypeStyles, type TextAlign } from './textStyles';

interface HeadlineProps {
  text?: ReactNode;
  children?: ReactNode;
  type?: keyof typeof HeadlineTypeStyles;
  /** From 1, the largest, to 6; 1 or 2 for `display`. */
  size?: keyof typeof HeadlineSizeStyles;
  /** In the serif face, for greetings and great moments. */
  display?: boolean;
  align?: TextAlign;
  marginStyle?: StyleProp<TextStyle>;
  style?: StyleProp<TextStyle>;
  id?: string;
  setTestID?: string;
  onPress?: () => void;
  numberOfLines?: number;
  maxFontSizeMultiplier?: number;
  ellipsizeMode?: 'head' | 'middle' | 'tail' | 'clip';
}

export function Headline({ text, type = 'onBackground', size, display, children, style, ...others }: HeadlineProps) {
  const sizeStyles: Partial<Record<number, TextStyle>> = display ? HeadlineDisplaySizeStyles : HeadlineSizeStyles;
  return (
    <Text
      role="heading"
      aria-level={size}
      type="inherit"
      removeLineheight={Boolean(children)}
      // No word alone in the last line. The styles of the web page say the same.
      textBreakStrategy="balanced"
      lineBreakStrategyIOS="push-out"
      {...others}
      text={typeof text === 'string' ? keepTogether(text) : text}
      style={[HeadlineTypeStyles[type], size && sizeStyles[size], style]}
    >
      {children}
    </Text>
  );
}

/** No line ends within an "e-mail". */
const keepTogether = (text: string) => text.replace(/\b(\p{L})-(?=\p{L})/gu, '$1\u2011');
