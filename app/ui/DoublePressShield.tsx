import { useIsFocused } from '@react-navigation/native';
import { type ReactNode, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

/** Together as long as a double press. A phone that is busy drawing hears late of it, and then of few turns, too. */
const TURNS = 6;
const TURN_MILLIS = 50;

/**
 * Lies over whatever has only just come. Buttons often stand where others stood before, and the second half of a double
 * press must not reach them.
 */
export function DoublePressShield() {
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
  return isNeeded && <View aria-hidden testID="shield-testID" style={styles.shield} />;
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
