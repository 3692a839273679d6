import { getUser } from '../database/user';
import { AppStateName, currentAppState } from '../foundation/appState';
import { LogUtilEvents } from '../foundation/logUtilEvents';
import * as analyticsSdk from './analyticsSdk';
import { type CREATE, type DELETE, keys, types, type UPDATE } from './eventNames';
import { withoutPrivateValues } from './privateValues';

export type Params = Record<string, unknown>;

/** The service takes names of up to 40 characters. */
const MAX_NAME_LENGTH = 40;

/** The route that only holds the tabs. */
const TABS_ROUTE = 'Tabs';

/**
 * Sends one event. Never fails, and nobody waits for it. Places, typed texts and whatever signs somebody in are taken
 * out of the params before anything else sees them.
 */
export function log(name: string, params?: Params): void {
  const sent = params && withoutPrivateValues(params);
  LogUtilEvents.onConlogFirebaseNoBreadcrumb({ name, data: sent });
  analyticsSdk.logEvent(name.slice(0, MAX_NAME_LENGTH), sent);
}

export async function setUserId(userId: string): Promise<void> {
  await analyticsSdk.setUserId(userId);
}

/** A screen was opened. */
export function logNavigationEvent(routeName?: string): void {
  const screen = routeName?.replaceAll('.', '_');
  if (screen && screen !== TABS_ROUTE && currentAppState() !== AppStateName.BACKGROUND) {
    log(`Screen_${screen}`);
  }
}

/** A record was changed; `entity` is its kind, such as "vehicle". */
export function logCRUDEvent(entity: string, action: typeof CREATE | typeof UPDATE | typeof DELETE, id?: string): void {
  const user = getUser();
  log(`${entity}_${action}`, { id, userId: user?.id, lastSyncId: user?.lastSync });
}

// Elements of the screens; `name` is the element, `context` the place where it stands. Extra params replace those of
// the same name.

export function logButtonPressedEvent(name: string, context?: string, extraParams?: Params): void {
  log(keys.ElementPressed, { type: types.Button, name, context, ...extraParams });
}

export function logLinkPressedEvent(name: string, context: string): void {
  log(keys.ElementPressed, { type: types.Link, name, context });
}

export function logListElementPressedEvent(name: string, context: string): void {
  log(keys.ElementPressed, { type: types.ListElement, name, context });
}

export function logSwitchPressedEvent(name: string, isOn: unknown, context: string, extraParams?: Params): void {
  log(keys.ElementPressed, { type: types.Switch, name, currentValue: isOn ? 'on' : 'off', context, ...extraParams });
}
