import type { ReactNode } from 'react';
import { Pressable, StyleSheet } from 'react-native';
import { DEPRECATED_Opacity } from '../ui/colors';
import { CornerRadius } from '../ui/sizes';

/** The upper part of a card, which opens the trip. */
export function PressableMap({
  label,
  onPress,
  children,
}: {
  label: string;
  onPress: () => void;
  children: ReactNode;
}) {
  return (
    <Pressable
      role="button"
      aria-label={label}
      onPress={onPress}
      style={({ pressed }) => [styles.map, pressed && { opacity: DEPRECATED_Opacity.DEPRECATED_buttonActive }]}
    >
      {children}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  map: {
    overflow: 'hidden',
    borderTopLeftRadius: CornerRadius.large,
    borderTopRightRadius: CornerRadius.large,
    outlineOffset: -2,
  },
});
