// @vitest-environment jsdom
import { expect, it } from 'vitest';
import { appState } from './appState.web';

it('reports the app as active when the user changes a browser permission', async () => {
  const statuses: Partial<PermissionStatus>[] = [];
  const query = async () => {
    const status = {};
    statuses.push(status);
    return status;
  };
  Object.defineProperty(navigator, 'permissions', { value: { query } });
  appState.slot.replacements = [];
  const states: string[] = [];
  appState().addListener((state) => states.push(state));
  await new Promise((resolve) => void setTimeout(resolve));
  for (const { onchange } of statuses) {
    onchange?.call({} as PermissionStatus, new Event('change'));
  }
  expect(states).toEqual(['active', 'active']);
});
