import type { StyleProp, ViewStyle } from 'react-native';
import { Color, type ColorName } from './colors';
import { Picture, type PictureSource } from './Picture';
import { IconSize, type IconSizeName } from './sizes';

interface IconImageProps {
  source: PictureSource;
  color?: ColorName;
  size?: IconSizeName;
  marginStyle?: StyleProp<ViewStyle>;
}

/** A picture whose size and colour are named. */
export function IconImage({ source, color, size, marginStyle }: IconImageProps) {
  return <Picture source={source} size={size && IconSize[size]} tint={color && Color[color]} style={marginStyle} />;
}
