import { useRef, useState } from 'react';
import { PanResponder, useWindowDimensions } from 'react-native';
import { isListPulled } from '../platform/touchedList';

interface Swipe {
  /** By which part of the window the finger or the mouse has moved down. */
  onMove: (share: number) => void;
  /** `isMeant`: far or fast enough to close. */
  onEnd: (isMeant: boolean) => void;
}

/** In points. Less is a press with an unsteady hand. */
const LEAST = 10;
const FAR = 100;
/** In points a millisecond. */
const FAST = 0.5;

/** For a view that can be swiped away. What scrolls in it comes first. */
export function useSwipeDown(swipe: Swipe) {
  const { height } = useWindowDimensions();
  const latest = useRef({ ...swipe, height });
  latest.current = { ...swipe, height };
  const [{ panHandlers }] = useState(() =>
    PanResponder.create({
      onMoveShouldSetPanResponder: (event, { dx, dy }) => dy > LEAST && dy > 2 * Math.abs(dx) && !isListPulled(event),
      onPanResponderMove: (_, { dy }) => latest.current.onMove(Math.max(0, dy) / latest.current.height),
      onPanResponderRelease: (_, { dy, vy }) => latest.current.onEnd(dy > FAR || (dy > 0 && vy > FAST)),
      onPanResponderTerminate: () => latest.current.onEnd(false),
      // A browser asks for it as soon as the mouse passes over a text.
      onPanResponderTerminationRequest: () => false,
    }),
  );
  return panHandlers;
}
