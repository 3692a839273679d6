import { useIsFocused } from '@react-navigation/native';
import { type ReactNode, useEffect, useState, useSyncExternalStore } from 'react';
import { StyleSheet, View } from 'react-native';
import { processState } from '../platform/processState';

/** Together as long as a double press. A phone that is busy drawing hears late of it, and then of few turns, too. */
const TURNS = 6;
const TURN_MILLIS = 50;

const memory = processState(() => ({ closings: 0, listeners: new Set<() => void>() }));

/**
 * Lies over whatever has only just come, or come to light again. Buttons often stand where others stood before, and the
 * second half of a double press must not reach them.
 */
export const DoublePressShield = () => <Shield key={useSyncExternalStore(listen, getClosings)} />;

/** Called when what was pressed gives way to what lies below. */
export function shieldBelow(): void {
  memory.closings++;
  for (const listener of memory.listeners) {
    listener();
  }
}

/** For windows. */
export const useShieldBelow = (isOpen: boolean): void => useEffect(() => (isOpen ? shieldBelow : undefined), [isOpen]);

/** For a window whose content gives way to another, such as the next step. */
export function useShieldOnChange(content: unknown): void {
  // biome-ignore lint/correctness/useExhaustiveDependencies: each change counts
  useEffect(() => shieldBelow, [content]);
}

const getClosings = () => memory.closings;

function listen(listener: () => void): () => void {
  memory.listeners.add(listener);
  return () => memory.listeners.delete(listener);
}

function Shield() {
  const [isNeeded, setNeeded] = useState(true);
  useEffect(() => {
    let turns = 0;
    const interval = setInterval(() => {
      turns++;
      if (turns === TURNS) {
        clearInterval(interval);
        setNeeded(false);
      }
    }, TURN_MILLIS);
    return () => clearInterval(interval);
  }, []);
  return (
    isNeeded && (
      <View
        aria-hidden
        testID="shield-testID"
        // Else such a press takes the focus away, and with it a menu that has just opened.
        {...({ onMouseDown: (event: Event) => event.preventDefault() } as object)}
        style={styles.shield}
      />
    )
  );
}

/** Also after a screen above it was closed. */
const ShieldWhenOpened = () => useIsFocused() && <DoublePressShield />;

/** The `screenLayout` of navigators whose screens follow each other at a press. */
export const layOutShielded = ({ children }: { children: ReactNode }) => (
  <>
    {children}
    <ShieldWhenOpened />
  </>
);

const styles = StyleSheet.create({
  // A double click would else mark the text below.
  shield: { ...StyleSheet.absoluteFill, userSelect: 'none' },
});
