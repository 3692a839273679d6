// @vitest-environment page
import { NavigationContext } from '@react-navigation/native';
import { configureStore } from '@reduxjs/toolkit';
import { act } from 'react';
import { Provider } from 'react-redux';
import { beforeEach, expect, it, vi } from 'vitest';
import { appState } from '../platform/appState';
import type { MapViewProps } from '../platform/mapView.types';
import { replaceService } from '../platform/service';
import { rootReducer } from '../store/rootReducer';
import { MINUTE, STILL, TestDriver } from '../tracking/testing/testDriver';
import { draw } from '../ui/testing/draw';
import { HomeScreen } from './HomeScreen';

const maps = vi.hoisted(() => ({ lines: [] as MapViewProps['lines'][] }));
vi.mock('../platform/MapView', () => ({
  MapView({ lines }: MapViewProps) {
    maps.lines.push(lines);
    return null;
  },
}));

let driver: TestDriver;
beforeEach(async () => {
  // The app is in the background during the drive.
  replaceService(appState, { getState: () => 'background' });
  driver = new TestDriver('motion');
  await driver.signIn();
  await driver.report();
});

it('shows a trip with its route in the inbox as soon as the drive has ended', async () => {
  const navigation = { isFocused: () => true, addListener: () => () => {} };
  const { page } = await draw(
    <Provider store={configureStore({ reducer: rootReducer })}>
      <NavigationContext.Provider value={navigation as never}>
        <HomeScreen />
      </NavigationContext.Provider>
    </Provider>,
  );
  await act(async () => {
    await driver.startDriving();
    await driver.drive(3000);
  });
  expect(page.textContent).not.toContain('Mark as reviewed');
  await act(async () => {
    await driver.report({ activity: STILL });
    await driver.stopDriving();
    await driver.time.advance(20 * MINUTE);
  });
  expect(page.textContent).toContain('Mark as reviewed');
  const points = maps.lines.at(-1)?.[0]?.points ?? [];
  expect(points.length).toBeGreaterThan(20);
  expect(points.at(-1)?.latitude).toBeCloseTo(driver.getPlace().latitude, 3);
});
