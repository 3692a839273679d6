import { useEffect, useRef, useState } from 'react';

/** For work behind a button: a second press does nothing while the first one's work goes on. */
export function useSingleRun<Values extends unknown[]>(work: (...values: Values) => Promise<unknown>) {
  const [isRunning, setRunning] = useState(false);
  const isBusy = useRef(false);
  const isShown = useRef(true);
  useEffect(() => {
    isShown.current = true;
    return () => {
      isShown.current = false;
    };
  }, []);

  const run = async (...values: Values): Promise<void> => {
    if (isBusy.current) {
      return;
    }
    isBusy.current = true;
    setRunning(true);
    try {
      await work(...values);
    } finally {
      isBusy.current = false;
      if (isShown.current) {
        setRunning(false);
      }
    }
  };
  return { run, isRunning };
}
