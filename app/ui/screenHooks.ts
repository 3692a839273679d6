import { useIsFocused } from '@react-navigation/native';
import { type EffectCallback, type RefObject, useEffect, useEffectEvent, useRef, useState } from 'react';
import type { View } from 'react-native';
import { clearBackgroundTimeout, setBackgroundTimeout } from '../foundation/backgroundTimeouts';
import { isAndroid, isBrowser, isIos } from '../foundation/platformFacts';
import { keyboard } from '../platform/keyboard';
import { runtime } from '../platform/runtime';
import { useWindowInsets } from './useInsets';

/** Shows a menu that is open already once more, so that it takes its new place. */
export function useMenuVisibility(initial = false): [boolean, (visible: boolean) => void] {
  const [isVisible, setVisible] = useState(initial);
  const timeout = useRef<number>(undefined);
  const cancel = () => timeout.current !== undefined && clearBackgroundTimeout(timeout.current);
  // biome-ignore lint/correctness/useExhaustiveDependencies: only when the component goes away
  useEffect(() => () => void cancel(), []);
  return [
    isVisible,
    (visible) => {
      cancel();
      setVisible(false);
      if (visible) {
        timeout.current = setBackgroundTimeout(() => setVisible(true), 0);
      }
    },
  ];
}

/** The signal is true for exactly one draw each time it is fired. */
export function useOneTimeSignal(): [boolean, () => void] {
  const [signal, setSignal] = useState(false);
  useEffect(() => {
    if (signal) {
      setSignal(false);
    }
  }, [signal]);
  return [signal, () => setSignal(true)];
}

/** Runs the work when one of the values has changed. Gives whether this is the component's first draw. */
export function useEffectSkipInitialRender(work: EffectCallback, values: readonly unknown[]): boolean {
  const isFirst = useRef(true);
  const isFirstDraw = isFirst.current;
  useEffect(() => {
    if (isFirst.current) {
      isFirst.current = false;
      return;
    }
    return work();
    // biome-ignore lint/correctness/useExhaustiveDependencies: the caller names the values
  }, values);
  return isFirstDraw;
}

/** Calls back each time the screen gains the focus, also when it is first shown. */
export function useScreenInFocus(onFocus: () => void): void {
  const isFocused = useIsFocused();
  const gainFocus = useEffectEvent(onFocus);
  useEffect(() => {
    if (isFocused) {
      gainFocus();
    }
  }, [isFocused]);
}

/** With `useWillEvents` an iPhone tells before the keyboard moves. */
export function useKeyboard(useWillEvents = false): { isKeyboardOpen: boolean; keyboardHeight: number } {
  const [state, setState] = useState({ isKeyboardOpen: false, keyboardHeight: 0 });
  const moment = useWillEvents && isIos() ? 'Will' : 'Did';
  useEffect(() => {
    const stops = [
      keyboard().addListener(`keyboard${moment}Show`, ({ height }) =>
        setState({ isKeyboardOpen: true, keyboardHeight: height }),
      ),
      keyboard().addListener(`keyboard${moment}Hide`, ({ height }) =>
        setState({ isKeyboardOpen: false, keyboardHeight: height }),
      ),
    ];
    return () => {
      for (const stop of stops) {
        stop();
      }
    };
  }, [moment]);
  return state;
}

/**
 * What the keyboard covers of the view that gets the ref, down to whatever stands below that. Browsers see to it. So do
 * the scrolling views of iPhones, where it counts only `withIphones`.
 */
export function useKeyboardRoom(withIphones = false): { keyboardRoom: number; view: RefObject<View | null> } {
  const { isKeyboardOpen, keyboardHeight } = useKeyboard(withIphones);
  const { bottom } = useWindowInsets();
  const view = useRef<View>(null);
  const [roomBelow, setRoomBelow] = useState<number>();
  const isCovering = isKeyboardOpen && !isBrowser() && (withIphones || isAndroid());
  useEffect(() => {
    if (isCovering) {
      // Later the view may be smaller, to leave the room.
      view.current?.measureInWindow((_x, y, _width, height) =>
        setRoomBelow(Math.max(0, runtime().getWindowHeight() - y - height)),
      );
      return () => setRoomBelow(undefined);
    }
  }, [isCovering]);
  // The height of Android's keyboard leaves out the bar below it.
  const height = keyboardHeight + (isAndroid() ? bottom : 0);
  const keyboardRoom = roomBelow === undefined ? 0 : Math.max(0, height - roomBelow);
  return { keyboardRoom, view };
}
