import { createContext, useContext, useEffect, useState } from 'react';
import { addWindow, getTurnsOverScreens, queueForTurn, type Turns, takesWindowTurns } from '../navigation/windowTurns';

interface Place {
  turns: Turns;
  /** A window takes along those that lie in it. */
  isOpen: boolean;
}

/** Of the windows that open from within another one. */
export const WindowPlace = createContext<Place | undefined>(undefined);

export const useWindowPlace = (): Place => useContext(WindowPlace) ?? { turns: getTurnsOverScreens(), isOpen: true };

export function useWindowTurn(isNeeded: boolean, turns: Turns): boolean {
  const [isOurs, setOurs] = useState(false);
  const mustWait = takesWindowTurns();
  useEffect(() => {
    if (!isNeeded || !mustWait) {
      return;
    }
    const end = queueForTurn(turns, () => setOurs(true));
    return () => {
      setOurs(false);
      end();
    };
  }, [isNeeded, mustWait, turns]);
  return isOurs || !mustWait;
}

/** Lets windows of the system open within this one while it stands. */
export function useWindow(isStanding: boolean, innerTurns: Turns): void {
  useEffect(() => (isStanding ? addWindow(innerTurns) : undefined), [isStanding, innerTurns]);
}
