import { useIsFocused } from '@react-navigation/native';
import { type ReactNode, useEffect, useState } from 'react';
import { View } from 'react-native';

const DOUBLE_PRESS_MILLIS = 300;

/**
 * Many screens have buttons in the same places. The second half of a double press must not reach what has only just come
 * to stand there.
 */
export function DoublePressGuard({ children }: { children: ReactNode }) {
  const isFocused = useIsFocused();
  const [hasSettled, setSettled] = useState(false);
  useEffect(() => {
    if (isFocused) {
      const timeout = setTimeout(() => setSettled(true), DOUBLE_PRESS_MILLIS);
      return () => clearTimeout(timeout);
    }
    setSettled(false);
  }, [isFocused]);
  return <View style={{ flex: 1, pointerEvents: hasSettled ? 'auto' : 'none' }}>{children}</View>;
}
