// @vitest-environment jsdom
import { act } from 'react';
import { beforeEach, expect, it } from 'vitest';
import { setTrackingHealthIndicatorSuppressed } from '../autotracking/trackingHealth';
import { initRealm } from '../database/userDatabase';
import { appState } from '../platform/appState';
import type { AppStateText } from '../platform/appState.types';
import { interactions } from '../platform/interactions';
import { permissions } from '../platform/permissions';
import { replaceService } from '../platform/service';
import { draw } from '../ui/testing/draw';
import { TrackingHealthIndicatorContainer } from './TrackingHealthIndicatorContainer';

const wait = () => act(() => new Promise((resolve) => setTimeout(resolve, 20)));

beforeEach(() => {
  initRealm('anna');
  replaceService(interactions, {
    runAfter(task) {
      task();
      return () => {};
    },
  });
});

it('counts the problems anew when the person comes back from the settings, and hides without any', async () => {
  let tell: (state: AppStateText) => void = () => {};
  replaceService(appState, {
    addListener(listener) {
      tell = listener;
      return () => {};
    },
  });
  const refuse = (refused: string) =>
    replaceService(permissions, {
      check: async (permission) => (permission.match(refused) ? 'blocked' : 'granted'),
    });
  refuse('LOCATION|ACTIVITY');
  const { page, update } = await draw(<TrackingHealthIndicatorContainer context="home" />);
  await wait();
  expect(page.textContent).toMatch(/^\d issues found/);

  refuse('ACTIVITY');
  await act(async () => tell('active'));
  await wait();
  expect(page.textContent).toContain('1 issue found');
  expect(page.querySelector('[role=button]')?.ariaDisabled).not.toBe('true');

  refuse('nothing');
  await act(async () => tell('active'));
  await wait();
  expect(page.querySelector('[role=button]')?.getAttribute('aria-disabled')).toBe('true');

  setTrackingHealthIndicatorSuppressed(true);
  await update(<TrackingHealthIndicatorContainer context="home" isEligable={false} />);
  expect(page.textContent).toBe('');
});
