import { expect, it, vi } from 'vitest';
import { initRealm } from '../database/userDatabase';
import * as diagnostics from '../foundation/diagnostics';
import { keyValueStorage } from '../foundation/keyValueStorage';
import { appState } from '../platform/appState';
import type { AppStateText } from '../platform/appState.types';
import { links } from '../platform/links';
import { network } from '../platform/network';
import { replaceService } from '../platform/service';
import { applicationStore } from '../store/applicationStore';
import { initUserAndPermissionsDone } from '../store/controlActions';

it('looks after the app when it comes back, also during and after a clean-up that fails', async () => {
  let report = (_: AppStateText) => {};
  replaceService(appState, {
    addListener(listener) {
      report = listener;
      return () => {};
    },
  });
  replaceService(links, { getInitialUrl: async () => undefined });
  await keyValueStorage.initialize();
  initRealm('ann');
  const store = applicationStore();
  store.dispatch(initUserAndPermissionsDone());
  let failUpload = () => {};
  vi.spyOn(diagnostics, 'attemptToSendDiagnosticsLog').mockReturnValue(
    new Promise((_, reject) => {
      failUpload = () => reject(new Error('No connection'));
    }),
  );
  replaceService(network, { isReachable: async () => false });

  report('background');
  report('active');
  await new Promise((resolve) => setTimeout(resolve, 10));
  expect(store.getState().control.controlFlowCurrentEvent).toBeUndefined();
  failUpload();
  await vi.waitFor(() => expect(store.getState().control.controlFlowCurrentEvent).toBe('APP_STATE_CHANGED_TO_ACTIVE'));
  await vi.waitFor(() => expect(store.getState().network.isConnected).toBe(false));
});
