import { useEffect } from 'react';
import { setBackgroundTimeout } from '../foundation/backgroundTimeouts';
import { getCurrentRoute, getCurrentRouteName, getRootState } from '../navigation/navigation';
import { RouteNames, RouteNamesOfForms } from '../navigation/routeNames';
import { isEnteredTripOpen } from '../navigation/tripNavigation';
import { keyboard } from '../platform/keyboard';
import { processState } from '../platform/processState';
import type { NavigationState } from '../store/slices/navigationSlice';
import { getOpenToasts } from './toasts';

type IsPlace = (routeName: string) => boolean;
interface Waiting {
  open: () => void;
  isPlace: IsPlace;
}

const memory = processState(() => ({
  openCount: 0,
  waiting: new Map<string, Waiting>(),
  /** Forms in which somebody has pressed or typed, by the keys of their routes. */
  enteredForms: new Set<string>(),
  /** The same of what is open over the screens. */
  isEnteredAbove: false,
  unsavedCount: 0,
}));

/** Whoever has just closed something may be about to open the next. */
const PAUSE_MILLIS = 300;

export const TAB_SCREENS: readonly string[] = [
  RouteNames.Home,
  RouteNames.TripList,
  RouteNames.Report,
  RouteNames.Settings,
];

const isTabScreen: IsPlace = (routeName) => TAB_SCREENS.includes(routeName);
export const isNoForm: IsPlace = (routeName) => !RouteNamesOfForms.includes(routeName) && !isEnteredTripOpen();

/**
 * For whatever comes unasked, be it a sheet or a screen. It opens at such a place, once nothing lies over it, nobody types
 * and nothing can be undone: what the person is doing would else be gone. A later one of the same name takes its place.
 */
export function openWhenFree(name: string, open: () => void, isPlace = isTabScreen): void {
  memory.waiting.set(name, { open, isPlace });
  // The press that led here may be about to offer an "Undo".
  Promise.resolve().then(openNext);
}

/** To where a recording belongs, from everywhere but a form. */
export const leadWhenFree = (show: () => void): void => openWhenFree('recording', show, isNoForm);

/** After each move to another screen. */
export function openWaiting(): void {
  if (memory.waiting.size > 0) {
    setBackgroundTimeout(openNext, PAUSE_MILLIS);
  }
}

function openNext(): void {
  const place = getCurrentRouteName();
  const next = place && [...memory.waiting].find(([, { isPlace }]) => isPlace(place));
  if (!next || memory.openCount > 0) {
    return;
  }
  if (!keyboard().isInUse() && !getOpenToasts().some(({ data }) => data?.buttonVisible)) {
    const [name, { open }] = next;
    memory.waiting.delete(name);
    open();
  }
  // Nothing tells when somebody has stopped typing, or can no longer undo.
  openWaiting();
}

/** Those that know by `useUnsaved` whether they hold something. */
const PRECISE_FORMS: readonly string[] = [
  RouteNames.SettingsVehiclesEdit,
  RouteNames.SettingsOrganisationEdit,
  // Pages of the server.
  RouteNames.SettingsOrganisationCreate,
  RouteNames.SettingsMileageRates,
  RouteNames.SettingsReportingPeriods,
  RouteNames.SettingsReportingSettings,
  RouteNames.SettingsAccount,
  RouteNames.SettingsTeams,
  RouteNames.SettingsNotificationWebSettings,
  RouteNames.HelpCenter,
];

/** Called at each press of something and each letter. Whoever presses in a form may have chosen something there. */
export function noteEntry(): void {
  const route = getCurrentRoute();
  if (route && RouteNamesOfForms.includes(route.name) && !PRECISE_FORMS.includes(route.name)) {
    memory.enteredForms.add(route.key);
  }
  memory.isEnteredAbove = memory.openCount > 0;
}

/** Whether the app could begin anew without a text or a choice of the person being gone, also in a form further down. */
export function isNothingEntered(): boolean {
  const state = getRootState();
  return (
    !memory.isEnteredAbove && memory.unsavedCount === 0 && !isEnteredTripOpen() && !(state && hasEnteredForm(state))
  );
}

const hasEnteredForm = ({ routes }: NavigationState): boolean =>
  routes.some(({ key, state }) => (key && memory.enteredForms.has(key)) || (state && hasEnteredForm(state)));

/** For a form that is saved while somebody fills it in, and for a page of the server, whose presses nobody else hears. */
export function useUnsaved(isUnsaved: boolean): void {
  useEffect(() => {
    if (isUnsaved) {
      memory.unsavedCount++;
      return () => {
        memory.unsavedCount--;
      };
    }
  }, [isUnsaved]);
}

/** Tells of a sheet, a menu or a page over the screens. */
export function useOpenOverScreens(isOpen: boolean): void {
  useEffect(() => {
    if (isOpen) {
      memory.openCount++;
      return () => {
        memory.openCount--;
        memory.isEnteredAbove &&= memory.openCount > 0;
        openWaiting();
      };
    }
  }, [isOpen]);
}

/** What waits was meant for the person who signs out. */
export const forgetWaiting = (): void => memory.waiting.clear();
