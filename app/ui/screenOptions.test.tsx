// @vitest-environment page
import { NavigationContext } from '@react-navigation/native';
import { configureStore } from '@reduxjs/toolkit';
import type { ReactElement } from 'react';
import { Provider } from 'react-redux';
import { expect, it, vi } from 'vitest';
import { backButton } from '../platform/backButton';
import { replaceService } from '../platform/service';
import { rootReducer } from '../store/rootReducer';
import { HandleHardwareButton } from './HandleHardwareButton';
import * as options from './screenOptions';
import { draw } from './testing/draw';

function createStore() {
  return configureStore({ reducer: rootReducer });
}

const drawHeader = async ({ header }: { header: () => ReactElement }, store = createStore()) => {
  const inStore = (element: ReactElement) => <Provider store={store}>{element}</Provider>;
  const { update, ...drawn } = await draw(inStore(header()));
  return { ...drawn, store, update: (element: ReactElement) => update(inStore(element)) };
};
const getNavigation = (params?: object) => ({ navigation: { goBack: vi.fn() }, route: { params: { ...params } } });

it('shows the whole period of a report in the header', async () => {
  const title = '30 nov. 2026 - 27 dec. 2026';
  const { page } = await drawHeader(options.createReportScreenOptions({ params: { title, canGoBack: true } }));
  expect(page.textContent).toBe(title);
});

it('leaves a press on the back button to the screen, unless the header has its own action', async () => {
  const goBack = vi.fn();
  const { press, update, store } = await drawHeader(options.createDefaultScreenOptions('Vehicle'));
  await press('nav-header-back');
  expect(store.getState().control.navigateBackPress).toBe(true);
  await update(options.createDefaultScreenOptions('Vehicle', goBack).header());
  await press('nav-header-back');
  expect(goBack).toHaveBeenCalledOnce();
});

it('reports which menu of a web page the user has pressed', async () => {
  const menu = { icon: 'more', items: [] };
  const { press, store } = await drawHeader(
    options.createReportScreenOptions({
      params: {
        navigationItems: [
          { key: 'a', icon: 'no icon' },
          { key: 'b', ...menu },
        ],
      },
    }),
  );
  await press('nav-header-more');
  expect(store.getState().control.webViewMenuItemPress).toBe(1);
});

it('goes back one screen if the user has not just created a place', async () => {
  const props = getNavigation({ isLocationNew: false });
  const { press } = await drawHeader(options.createManualTripFlowOptions(props, 'Route', true));
  await press('nav-header-close');
  expect(props.navigation.goBack).toHaveBeenCalledOnce();
});

it('adds only one listener for the back button, which calls the latest callback', async () => {
  const listeners: (() => boolean)[] = [];
  replaceService(backButton, {
    addListener(listener) {
      listeners.push(listener);
      return () => {};
    },
  });
  const store = createStore();
  const navigation = { isFocused: () => true, addListener: () => () => {} } as never;
  const inFront = (callback: () => void) => (
    <Provider store={store}>
      <NavigationContext.Provider value={navigation}>
        <HandleHardwareButton type="HARDWARE_BACK_CALLBACK" callback={callback} />
      </NavigationContext.Provider>
    </Provider>
  );
  const { update } = await draw(inFront(vi.fn()));
  const latest = vi.fn();
  await update(inFront(latest));
  expect(listeners.map((press) => press())).toEqual([true]);
  expect(latest).toHaveBeenCalledOnce();
});
