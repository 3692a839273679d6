import { useEffect, useState } from 'react';
import { Animated } from 'react-native';
import { motion } from '../platform/motion';

const DURATION = 700;

/** The opacity of what fades in once when it is to be noticed. */
export function useHighlight(isHighlighted: boolean): Animated.Value {
  const [opacity] = useState(() => new Animated.Value(isHighlighted && !motion().isReduced() ? 0 : 1));
  useEffect(() => {
    if (!isHighlighted || motion().isReduced()) {
      return;
    }
    opacity.setValue(0);
    Animated.timing(opacity, { toValue: 1, duration: DURATION, useNativeDriver: true }).start();
    return () => {
      opacity.stopAnimation();
      opacity.setValue(1);
    };
  }, [isHighlighted, opacity]);
  return opacity;
}
