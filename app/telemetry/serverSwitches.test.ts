import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, it, vi } from 'vitest';
import { runTestServer } from '../../server/testing/testServer';
import { UserState } from '../database/userState';
import { getConfig } from '../foundation/config';
import { getUpdateUrl } from '../rollout/appUpdate';
import { initializeNonUserExperiments, isNewWelcomeScreenEnabled } from '../rollout/experiments';
import { initializeFeatures, isTripSplittingEnabled, isTripTaggingEnabled } from '../rollout/featureFlags';

const server = runTestServer();

it('gets the feature flags, the experiments and the latest version from a real server', async () => {
  const rollout = { features: { trip_tagging: false }, experiments: { welcome_screen_2025_q1: { new: 100 } } };
  writeFileSync(join(server.folder, 'data/rollout.json'), JSON.stringify(rollout));
  getConfig().SERVER_URLS.splice(0, 1, `${server.address}/`);
  UserState.set({ userId: 'ada' });
  vi.stubEnv('EXPO_PUBLIC_JORVELA_VERSION', '1.0.0');

  await Promise.all([initializeFeatures(), initializeNonUserExperiments()]);
  expect([isTripSplittingEnabled(), isTripTaggingEnabled(), isNewWelcomeScreenEnabled()]).toEqual([true, false, true]);
  expect(await getUpdateUrl()).toBe('/?update');
});
