import { createContext, useContext, useEffect, useState } from 'react';
import { isBrowser, isIos } from '../foundation/platformFacts';
import { processState } from '../platform/processState';

/** Each opens one window, or closes the one in which the others lie; the first one has its turn. */
type Turns = (() => void)[];

interface Place {
  turns: Turns;
  /** A window takes along those that lie in it. */
  isOpen: boolean;
}

const memory = processState(() => ({ overScreens: { turns: [], isOpen: true } as Place }));

/** Of the windows that open from within another one. */
export const WindowPlace = createContext<Place | undefined>(undefined);

export const useWindowPlace = (): Place => useContext(WindowPlace) ?? memory.overScreens;

/**
 * An iPhone opens one window over another, but never a second beside it: that one has to wait until the first is gone. Told
 * to close a window, it closes only those that lie over it: they have to go before.
 */
export function useWindowTurn(isNeeded: boolean, turns: Turns): boolean {
  const [isOurs, setOurs] = useState(false);
  const mustWait = isIos() && !isBrowser();
  useEffect(() => {
    if (!isNeeded || !mustWait) {
      return;
    }
    const start = () => setOurs(true);
    turns.push(start);
    turns[0]?.();
    return () => {
      turns.splice(turns.indexOf(start), 1);
      setOurs(false);
      turns[0]?.();
    };
  }, [isNeeded, mustWait, turns]);
  return isOurs || !mustWait;
}
