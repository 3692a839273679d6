import { createContext, useContext, useEffect, useState } from 'react';
import { isBrowser, isIos } from '../foundation/platformFacts';
import { processState } from '../platform/processState';

/** Each starts one window; the first one is shown. */
type Turns = (() => void)[];

const memory = processState(() => ({ overScreens: [] as Turns }));

/** Of the windows that open from within another one. */
export const WindowTurns = createContext<Turns | undefined>(undefined);

/** An iPhone opens one window over another, but never a second beside it. That one has to wait until the first is gone. */
export function useWindowTurn(isNeeded: boolean): boolean {
  const turns = useContext(WindowTurns) ?? memory.overScreens;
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
