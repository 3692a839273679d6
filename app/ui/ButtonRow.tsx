import { Children, type ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { hasLargeText } from './fontScaling';
import { Spacing } from './sizes';

/**
 * Buttons side by side, with the confirming one last. With large text, the buttons are stacked, with the confirming one
 * on top.
 */
export const ButtonRow = ({ children, style }: { children: ReactNode; style?: StyleProp<ViewStyle> }) => (
  <View style={[styles.buttons, hasLargeText() ? styles.column : styles.row, style]}>
    {Children.map(children, (button) => (
      <View style={!hasLargeText() && styles.share}>{button}</View>
    ))}
  </View>
);

const styles = StyleSheet.create({
  buttons: { gap: Spacing.s04 },
  row: { flexDirection: 'row' },
  column: { flexDirection: 'column-reverse' },
  share: { flex: 1 },
});
