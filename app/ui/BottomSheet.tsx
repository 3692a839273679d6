import { type ReactNode, type Ref, useEffect, useId, useImperativeHandle, useRef, useState } from 'react';
import { Animated, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { AppStateName, currentAppState } from '../foundation/appState';
import { motion } from '../platform/motion';
import { Color } from './colors';
import { Container } from './componentStyles';
import { useShieldBelow } from './DoublePressShield';
import { FittingScrollView } from './FittingScrollView';
import { Backdrop } from './Overlay';
import { SheetTitleId } from './SheetTitle';
import { TopModal } from './TopModal';
import { useSwipeDown } from './useSwipeDown';

export interface SheetHandle {
  show(): void;
  hide(): void;
  isOpen(): boolean;
}

interface BottomSheetProps {
  ref?: Ref<SheetHandle>;
  children: ReactNode;
  /** Called when the sheet has closed, whichever way, but not when its owner goes away. */
  onClose?: () => void;
  backdropOpacity?: number;
  /** Whether it closes on a press beside it, when it is swiped down, and on the back button or Escape. */
  closeOnTouchBackdrop?: boolean;
  containerStyle?: StyleProp<ViewStyle>;
  /** The content is never too high, or scrolls by itself. */
  isFixed?: boolean;
}

const DURATION = 250;

/** Slides up from the bottom of the window. Its owner opens and closes it through the handle. */
export function BottomSheet({
  ref,
  children,
  onClose,
  backdropOpacity = 0.8,
  closeOnTouchBackdrop = true,
  containerStyle,
  isFixed,
}: BottomSheetProps) {
  const [isShown, setShown] = useState(false);
  const titleId = useId();
  const wanted = useRef(false);
  /** 0 below the window, 1 in place. */
  const [position] = useState(() => new Animated.Value(0));

  const move = (toValue: number, onEnd?: () => void) =>
    Animated.timing(position, {
      toValue,
      // Behind another app nothing moves, and whoever comes back would still find it.
      duration: motion().isReduced() || currentAppState() === AppStateName.BACKGROUND ? 0 : DURATION,
      useNativeDriver: true,
    }).start(({ finished }) => finished && onEnd?.());

  const show = () => {
    wanted.current = true;
    setShown(true);
    move(1);
  };
  const hide = () => {
    if (wanted.current) {
      wanted.current = false;
      move(0, () => {
        setShown(false);
        onClose?.();
      });
    }
  };
  useImperativeHandle(ref, () => ({ show, hide, isOpen: () => wanted.current }));
  useEffect(() => () => position.stopAnimation(), [position]);

  // One that slides away keeps its backdrop as long as a double press takes.
  useShieldBelow(isShown && motion().isReduced());

  const close = closeOnTouchBackdrop ? hide : undefined;
  // One that slides away already goes on: nothing else would take it off the screen.
  const swipe = useSwipeDown({
    onMove: (share) => wanted.current && position.setValue(1 - share),
    onEnd: (isMeant) => wanted.current && (isMeant ? hide() : move(1)),
  });
  const translateY = position.interpolate({ inputRange: [0, 1], outputRange: ['100%', '0%'] });
  return (
    <TopModal visible={isShown} transparent statusBarTranslucent onRequestClose={close} aria-labelledby={titleId}>
      <Animated.View style={[styles.backdrop, { opacity: Animated.multiply(position, backdropOpacity) }]} />
      <Backdrop onPress={close} />
      <Animated.View style={[styles.window, { transform: [{ translateY }] }]}>
        <View
          {...(close && swipe)}
          style={[styles.sheet, close && styles.swiped, Container.actionSheet, containerStyle]}
        >
          <SheetTitleId.Provider value={titleId}>
            {isFixed ? children : <FittingScrollView share={0.8}>{children}</FittingScrollView>}
          </SheetTitleId.Provider>
        </View>
      </Animated.View>
    </TopModal>
  );
}

const styles = StyleSheet.create({
  backdrop: { ...StyleSheet.absoluteFill, backgroundColor: Color.DEPRECATED_shadowColor },
  window: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'flex-end',
    pointerEvents: 'box-none',
  },
  sheet: { backgroundColor: Color.backgroundElevated, overflow: 'hidden' },
  // A mouse that pulls it would else mark the texts, and a finger the page below.
  swiped: { userSelect: 'none', touchAction: 'none' } as object,
});
