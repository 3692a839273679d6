import { useEffect } from 'react';
import { setBackgroundTimeout } from '../foundation/backgroundTimeouts';
import { getCurrentRouteName } from '../navigation/navigation';
import { RouteNames } from '../navigation/routeNames';
import { keyboard } from '../platform/keyboard';
import { processState } from '../platform/processState';

interface Waiting {
  open: () => void;
  places: readonly string[];
}

const memory = processState(() => ({ openCount: 0, waiting: new Map<string, Waiting>() }));

/** Whoever has just closed something may be about to open the next. */
const PAUSE_MILLIS = 300;

export const TAB_SCREENS: readonly string[] = [
  RouteNames.Home,
  RouteNames.TripList,
  RouteNames.Report,
  RouteNames.Settings,
];

/**
 * For whatever comes unasked, be it a sheet or a screen. It opens at one of the places, once nothing lies over it and
 * nobody types: what the person is doing would else be gone. A later one of the same name takes its place.
 */
export function openWhenFree(name: string, open: () => void, places = TAB_SCREENS): void {
  memory.waiting.set(name, { open, places });
  openNext();
}

/** After each move to another screen. */
export function openWaiting(): void {
  if (memory.waiting.size > 0) {
    setBackgroundTimeout(openNext, PAUSE_MILLIS);
  }
}

function openNext(): void {
  const place = getCurrentRouteName() ?? '';
  const next = [...memory.waiting].find(([, { places }]) => places.includes(place));
  if (!next || memory.openCount > 0) {
    return;
  }
  if (!keyboard().isInUse()) {
    const [name, { open }] = next;
    memory.waiting.delete(name);
    open();
  }
  // Nothing tells when somebody has stopped typing.
  openWaiting();
}

/** Tells of a sheet, a menu or a page over the screens. */
export function useOpenOverScreens(isOpen: boolean): void {
  useEffect(() => {
    if (isOpen) {
      memory.openCount++;
      return () => {
        memory.openCount--;
        openWaiting();
      };
    }
  }, [isOpen]);
}

/** What waits was meant for the person who signs out. */
export const forgetWaiting = (): void => memory.waiting.clear();
