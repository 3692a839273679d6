import { type ReactNode, useEffect, useState } from 'react';
import { View } from 'react-native';
import { useSelector } from 'react-redux';
import type { StoreState } from '../store/rootReducer';

const DOUBLE_PRESS_MILLIS = 300;

/** Keeps the second half of a double press from what has only just come to stand in the same place. */
export function DoublePressGuard({ children }: { children: ReactNode }) {
  const screen = useSelector(({ navigation: { index = 0, routes } }: StoreState) => routes[index]?.name);
  const [settledScreen, setSettledScreen] = useState(screen);
  useEffect(() => {
    const timeout = setTimeout(() => setSettledScreen(screen), DOUBLE_PRESS_MILLIS);
    return () => clearTimeout(timeout);
  }, [screen]);
  return <View style={{ flex: 1, pointerEvents: screen === settledScreen ? 'auto' : 'none' }}>{children}</View>;
}
