import type { ComponentType } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { Color } from './colors';
import { IconSize } from './sizes';

/** A drawing with colours of its own. One that can stand in a single colour takes it as `tint`. */
export interface Drawing {
  width: number;
  height: number;
  Shapes: ComponentType<{ tint?: string }>;
}

/** One of the icons, or a drawing. */
export type PictureSource = string | Drawing;

interface PictureProps {
  source: PictureSource;
  /** Without it an icon is as large as `IconSize.S`, and a drawing as it was drawn. */
  size?: { width: number; height: number };
  tint?: string;
  style?: StyleProp<ViewStyle>;
}

/** Drawn as large as fits into the size. It says nothing to screen readers: the text or control beside it does. */
export function Picture({ source, size, tint, style }: PictureProps) {
  if (typeof source === 'string') {
    // The styles of the web page know icons by their square and their only path.
    return (
      <View style={[size ?? IconSize.S, style]} aria-hidden>
        <Svg width="100%" height="100%" viewBox="0 0 24 24">
          <Path
            d={source}
            fill="none"
            stroke={tint ?? Color.contentPrimary}
            strokeWidth={2}
            strokeLinecap="round"
            strokeLinejoin="round"
          />
        </Svg>
      </View>
    );
  }
  const { width, height, Shapes } = source;
  return (
    <View style={[size ?? { width, height }, style]} aria-hidden>
      <Svg width="100%" height="100%" viewBox={`0 0 ${width} ${height}`}>
        <Shapes tint={tint} />
      </Svg>
    </View>
  );
}
