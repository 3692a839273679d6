import type { Page } from 'playwright-core';
import { afterEach, expect, test } from 'vitest';
import { type RouteName, RouteNames } from '../../app/navigation/routeNames';
import type { ServerDatabase } from '../../server/database';
import { Records } from '../../server/sync/records';
import { type Journey, startJourney } from './driver';
import { openMadeUpAccount, TUESDAY_EVENING } from './madeUpAccount';
import { press } from './steps';

interface Route {
  name: string;
  params?: Record<string, unknown>;
  state?: { routes: Route[] };
}

let journey: Journey;

afterEach(() => journey.end());

/** They lead on by themselves, the last one whoever is no internal user. */
const PASSAGES: readonly string[] = [
  RouteNames.Launch,
  RouteNames.UserSyncing,
  RouteNames.Logout,
  RouteNames.UserLoginStepOneTimeKey,
  RouteNames.DebugScreen,
];

/** The navigators above a screen, by the beginning of its name. */
const PARENTS: readonly [pattern: RegExp, ...parents: RouteName[]][] = [
  [/^Home\.UserOnboardingSteps\./],
  [/^Home($|\.(Inbox|User))/, RouteNames.Tabs, RouteNames.HomeNavigator],
  [/^TripList/, RouteNames.Tabs, RouteNames.TripListNavigator],
  [/^Settings($|\.(?!Navigator))/, RouteNames.Tabs, RouteNames.SettingsNavigator],
  [/^Report$/, RouteNames.Tabs],
  [/^ManualTrip\.(?!Navigator|Modal)/, RouteNames.ManualTripNavigator],
  [/^TripModal($|\.(?!Navigator))/, RouteNames.TripModalNavigator],
];

const SCREENS = Object.values(RouteNames).filter((name) => !/Navigator$|^Tabs$/.test(name) && !PASSAGES.includes(name));

const LISTS: Partial<Record<RouteName, string>> = {
  [RouteNames.SettingsVehicles]: 'vehicle',
  [RouteNames.SettingsOrganisations]: 'organisation',
  [RouteNames.SettingsLocation]: 'location',
  [RouteNames.SettingsOdometer]: 'odometerReading',
};

/**
 * Opens the route, if there is one, as the app's own functions do: some lie many presses away. Gives the name of what
 * the app shows.
 */
const navigate = (page: Page, route?: Route) =>
  page.evaluate((target) => {
    interface Navigation {
      resetRoot(state: object): void;
      getCurrentRoute(): { name: string };
    }
    interface Fiber {
      ref?: { current?: Partial<Navigation> };
      child?: Fiber;
      sibling?: Fiber;
    }
    const find = (fiber?: Fiber): Navigation | undefined =>
      fiber?.ref?.current?.resetRoot
        ? (fiber.ref.current as Navigation)
        : fiber && (find(fiber.child) ?? find(fiber.sibling));
    const [, root] =
      Object.entries(document.getElementById('root') ?? {}).find(([key]) => /^__reactCont/.test(key)) ?? [];
    const navigation = find(root);
    if (target) {
      navigation?.resetRoot({ routes: [target] });
    }
    return navigation?.getCurrentRoute().name;
  }, route);

/** Without the tabs. */
const getShownText = (page: Page) =>
  page.evaluate(() => {
    const tabs = [...document.querySelectorAll('[role=tab]')].map((tab) => tab.textContent);
    return tabs.reduce((text, tab) => text.replace(tab, ''), document.getElementById('root')?.textContent ?? '');
  });

function getParams(database: ServerDatabase): Record<string, unknown> {
  const records = new Records(database);
  const { id: userId } = database.prepare('SELECT id FROM account').get() as { id: string };
  const getId = (type: string) => records.getAll(userId, type).at(-1)?.id;
  const beacon = { alias: 'kTx9', proximity: 'near', major: 7, minor: 9 };
  const position = { lat: 57.7, lon: 11.97 };
  const way = {
    distance: 1000,
    distanceFormatted: '1 km',
    polyline: '_seK_}bhAozArpC',
    bounds: { ne: position, sw: position },
  };
  return {
    tripId: getId('trip'),
    vehicle: getId('vehicle'),
    organisation: getId('organisation'),
    organisationId: getId('organisation'),
    tagId: getId('tag'),
    categoryId: getId('tagCategory'),
    deviceId: records.create(userId, 'device', { ...beacon, vehicleId: getId('vehicle') }),
    newStartLocationId: records.getAll(userId, 'location')[0]?.id,
    newStopLocationId: getId('location'),
    isStart: true,
    screenMode: 'home',
    permissionType: 'location',
    initialFormState: {},
    extensionSuggestions: {
      status: 'OK',
      base: { distance: 1000, routeCoordinates: { edges: [{ node: position }] } },
      extensions: { edges: [{ node: way }] },
    },
  };
}

test('every screen opens and shows something, and links of a browser lead to theirs', async () => {
  journey = await startJourney();
  const { address, page } = journey;
  let params: Record<string, unknown> = {};
  await openMadeUpAccount(journey, 8, TUESDAY_EVENING, (database) => {
    params = getParams(database);
  });

  for (const name of SCREENS) {
    const [, ...parents] = PARENTS.find(([pattern]) => pattern.test(name)) ?? [];
    const screen: Route = { name, params: { ...params, itemsType: LISTS[name] } };
    const route = parents.reduceRight<Route>((inner, parent) => ({ name: parent, state: { routes: [inner] } }), screen);
    await navigate(page, route);
    await expect.poll(() => navigate(page)).toBe(name);
    await expect.poll(() => getShownText(page), { message: name }).not.toBe('');
    expect(journey.errors, name).toEqual([]);
  }

  await page.goto(`${address}/trips?tripId=${params.tripId}`);
  await page.getByRole('button', { name: 'Done' }).waitFor();
  await page.goto(`${address}/tracking/start`);
  await press(page, 'Stop');
  expect(journey.errors).toEqual([]);
});
