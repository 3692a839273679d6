import { useLayoutEffect, useRef, useState } from 'react';
import { Animated, Easing, type LayoutChangeEvent } from 'react-native';
import { motion } from '../platform/motion';

const MILLIS = 250;

/** Lets the items of a list glide to where one has left, which tells that it is gone. */
export function useClosingGap(ids: readonly string[]) {
  const heights = useRef(new Map<string, number>());
  const shownIds = useRef(ids);
  const [offset] = useState(() => new Animated.Value(0));
  /** Items from this position on have further to go. */
  const [firstMoving, setFirstMoving] = useState(Number.POSITIVE_INFINITY);

  // Before the list is seen without the item.
  useLayoutEffect(() => {
    const before = shownIds.current;
    shownIds.current = ids;
    const index = before.findIndex((id, position) => id !== ids[position]);
    const height = heights.current.get(before[index] ?? '');
    if (ids.length !== before.length - 1 || before[index + 1] !== ids[index] || !height || motion().isReduced()) {
      return;
    }
    offset.setValue(height);
    setFirstMoving(index);
    Animated.timing(offset, {
      toValue: 0,
      duration: MILLIS,
      easing: Easing.out(Easing.cubic),
      useNativeDriver: true,
    }).start(() => setFirstMoving(Number.POSITIVE_INFINITY));
  }, [ids, offset]);

  return {
    firstMoving,
    /** What glides past a finger that goes on pressing at the same place was not meant. */
    getStyle: (index: number) =>
      index >= firstMoving && { transform: [{ translateY: offset }], pointerEvents: 'none' as const },
    measure(id: string, { nativeEvent }: LayoutChangeEvent) {
      heights.current.set(id, nativeEvent.layout.height);
    },
  };
}
