import type { Page } from 'playwright-core';

export interface Route {
  name: string;
  params?: Record<string, unknown>;
  state?: Routes;
}

interface Routes {
  type?: string;
  index?: number;
  routes: Route[];
}

/**
 * Opens these routes, if there are any, as the app's own functions do: some lie many presses away. Gives the name of what
 * the app shows, and the way there.
 */
export const navigate = (page: Page, target?: Routes): Promise<{ name?: string; state?: Routes }> =>
  page.evaluate((routes) => {
    interface Navigation {
      resetRoot(state: object): void;
      getCurrentRoute(): { name: string };
      getRootState(): Routes;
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
    if (routes) {
      navigation?.resetRoot(routes);
    }
    const copy = ({ type, index = 0, routes: open }: Routes): Routes => ({
      routes: open
        .filter((_, position) => type !== 'tab' || position === index)
        // The parameters of a navigator with screens would lead on to another one.
        .map(({ name, params, state }) => (state ? { name, state: copy(state) } : { name, params })),
    });
    const state = navigation?.getRootState();
    return { name: navigation?.getCurrentRoute().name, state: state && copy(state) };
  }, target);
