import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

/**
 * The shield disappears after this many ticks, which together last as long as a double press. Ticks are counted because
 * a busy phone delays presses and timers alike.
 */
const TICK_COUNT = 6;
const TICK_MILLIS = 50;

/** For each shield, a function that covers its parent again. */
const restarts = new Set<() => void>();

/** Covers its parent. */
export function PressShield() {
  const [ticks, setTicks] = useState(0);
  useEffect(() => {
    const restart = () => setTicks(0);
    restarts.add(restart);
    return () => void restarts.delete(restart);
  }, []);
  useEffect(() => {
    const timeout = ticks < TICK_COUNT ? setTimeout(() => setTicks(ticks + 1), TICK_MILLIS) : undefined;
    return () => clearTimeout(timeout);
  }, [ticks]);
  return ticks < TICK_COUNT && <View aria-hidden style={StyleSheet.absoluteFill} />;
}

export function shieldBelow(): void {
  for (const restart of restarts) {
    restart();
  }
}
