import { useEffect } from 'react';
import { AppStateName, currentAppState } from '../foundation/appState';
import { repeat, setScreenTimeout } from '../foundation/backgroundTimeouts';
import { logRecoverableException } from '../foundation/log';
import { network } from '../platform/network';
import { isServerReachable } from '../requests/serverReachability';
import type { Dispatch } from '../store/dispatch';
import { connectionChange } from '../store/slices/networkSlice';

const CHECK_INTERVAL_MILLIS = 30_000;

/** Keeps the store's mark of the connection right. A phone may report one that leads nowhere, so the server is asked. */
export function useConnectionChecks(dispatch: Dispatch): void {
  useEffect(() => {
    /** A check that is overtaken by a newer report, be it by seconds, says nothing any more. */
    let reports = 0;
    const check = async () => {
      if (currentAppState() !== AppStateName.BACKGROUND) {
        const report = ++reports;
        const isReachable = await isServerReachable();
        if (report === reports) {
          dispatch(connectionChange(isReachable));
        }
      }
    };
    const hear = (isReachable: boolean | undefined) => {
      if (isReachable === undefined) {
        check();
      } else {
        reports += 1;
        dispatch(connectionChange(isReachable));
      }
    };
    const stopRepeating = repeat(check, CHECK_INTERVAL_MILLIS, setScreenTimeout);
    const stopListening = network().addListener(hear);
    // The listener hears only of changes. A browser without a network may still reach a server on the same machine.
    network()
      .isReachable()
      .then((isReachable) => reports === 0 && hear(isReachable || undefined))
      .catch((error) => logRecoverableException(error, 'connection # isReachable'));
    return () => {
      stopRepeating();
      stopListening();
    };
  }, [dispatch]);
}
