import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { motion } from '../platform/motion';
import { DEPRECATED_OpacityColor } from './colors';
import { useShieldBelow } from './DoublePressShield';
import { getAppWidth } from './screenFacts';
import { TopModal } from './TopModal';

interface OverlayProps {
  visible: boolean;
  children: ReactNode;
  /** What it is about, for those who don't see it. */
  label?: string;
  /** Without it a press beside the children does nothing. */
  onBackdropPress?: () => void;
  /** The back button of Android, or Escape. */
  onRequestClose?: () => void;
  animationType?: 'none' | 'fade' | 'slide';
}

/** Dims everything and lays its children over it, in the middle of the app's column. */
export function Overlay({
  visible,
  children,
  label,
  onBackdropPress,
  onRequestClose,
  animationType = 'fade',
}: OverlayProps) {
  const { width } = useWindowDimensions();
  useShieldBelow(visible);
  return (
    <TopModal
      visible={visible}
      transparent
      statusBarTranslucent
      aria-label={label}
      animationType={motion().isReduced() ? 'none' : animationType}
      onRequestClose={onRequestClose}
    >
      <View style={styles.window}>
        <Backdrop onPress={onBackdropPress} />
        <View style={[styles.column, { width: getAppWidth(width) }]}>{children}</View>
      </View>
    </TopModal>
  );
}

/** Takes the presses beside an overlay. No control: it stays out of the way of keyboards and screen readers. */
export function Backdrop({ onPress }: { onPress?: () => void }) {
  return (
    <View
      style={StyleSheet.absoluteFill}
      aria-hidden
      testID="backdrop-testID"
      onStartShouldSetResponder={() => true}
      onResponderRelease={(event) => {
        // A browser lets a click follow each touch, and by then what lies below would get it.
        event.preventDefault();
        onPress?.();
      }}
    />
  );
}

const styles = StyleSheet.create({
  window: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: DEPRECATED_OpacityColor.DEPRECATED_backgroundBehindModal,
  },
  column: { maxHeight: '100%', justifyContent: 'center', pointerEvents: 'box-none' },
});
