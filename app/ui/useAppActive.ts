import { useEffect, useRef } from 'react';
import { appState } from '../platform/appState';

/** Calls back each time the app comes to the foreground, but not when the component is first shown. */
export function useAppActive(onActive: () => void): void {
  const latest = useRef(onActive);
  latest.current = onActive;
  useEffect(() => appState().addListener((state) => state === 'active' && latest.current()), []);
}
