import { useEffect, useState } from 'react';
import { Animated } from 'react-native';
import { motion } from '../platform/motion';

interface Glide {
  /** In milliseconds. */
  duration: number;
  /** Where it begins, `target` unless told. */
  start?: number;
  easing?: (share: number) => number;
}

/** For styles: moves to `target` each time that changes, and at once where the person prefers less motion. */
export function useGlidingValue(target: number, { duration, start = target, easing }: Glide): Animated.Value {
  const [value] = useState(() => new Animated.Value(start));
  useEffect(() => {
    Animated.timing(value, {
      toValue: target,
      duration: motion().isReduced() ? 0 : duration,
      easing,
      useNativeDriver: true,
    }).start();
  }, [value, target, duration, easing]);
  return value;
}
