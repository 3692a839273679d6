import { AccessibilityInfo } from 'react-native';
import type { Motion } from './motion.types';
import { defineService } from './service';

export const motion = defineService<Motion>(() => {
  let reduced = false;
  const setReduced = (value: boolean) => {
    reduced = value;
  };
  AccessibilityInfo.isReduceMotionEnabled().then(setReduced, () => {});
  AccessibilityInfo.addEventListener('reduceMotionChanged', setReduced);
  return { isReduced: () => reduced };
});
