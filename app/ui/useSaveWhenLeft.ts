import { useEffect, useEffectEvent, useRef } from 'react';
import { isRealmInitialized } from '../database/userDatabase';

/**
 * Saves what was edited on a screen that is closed from outside, as a press on its tab does. Gives a function to call when
 * the screen itself has saved, deleted or dropped it.
 */
export function useSaveWhenLeft(save: () => void): () => void {
  const isSettled = useRef(false);
  const leave = useEffectEvent(() => {
    // Who was signed out has no log to save it in.
    if (!isSettled.current && isRealmInitialized()) {
      save();
    }
  });
  useEffect(() => () => leave(), []);
  return () => {
    isSettled.current = true;
  };
}
