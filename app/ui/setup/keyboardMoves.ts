import { Animated, type EasingFunction } from 'react-native';
import { keyboard } from '../../platform/keyboard';
import { motion } from '../../platform/motion';

interface KeyboardMoves {
  /** `Will` comes only on iOS. */
  moment: 'Will' | 'Did';
  /** Called with a height above 0. */
  onShow(height: number): void;
  /** With the milliseconds that the keyboard takes to leave. */
  onHide(duration: number): void;
}

/** Gives the function that stops it. */
export function followKeyboard({ moment, onShow, onHide }: KeyboardMoves): () => void {
  const stops = [
    keyboard().addListener(`keyboard${moment}Show`, ({ height }) => height > 0 && onShow(height)),
    keyboard().addListener(`keyboard${moment}Hide`, ({ duration }) => onHide(duration)),
  ];
  return () => {
    for (const stop of stops) {
      stop();
    }
  };
}

export const KEYBOARD_SHOW_MILLIS = 250;

/** Positions are beyond the platform's own animation driver. */
export function moveTo(value: Animated.Value, toValue: number, duration: number, easing?: EasingFunction): void {
  const options = { toValue, duration: motion().isReduced() ? 0 : duration, useNativeDriver: false };
  Animated.timing(value, easing ? { ...options, easing } : options).start();
}
