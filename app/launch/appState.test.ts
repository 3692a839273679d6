import { expect, it, vi } from 'vitest';
import { initRealm } from '../database/userDatabase';
import * as diagnostics from '../diagnostics/diagnostics';
import { keyValueStorage } from '../foundation/keyValueStorage';
import { appState } from '../platform/appState';
import type { AppStateText } from '../platform/appState.types';
import { links } from '../platform/links';
import { network } from '../platform/network';
import { replaceService } from '../platform/service';
import { initUserAndPermissionsDone } from '../store/controlActions';
import { SyncModule } from '../sync/syncModule';
import { applicationStore } from './applicationStore';

it('looks after the app when it comes back, also while a clean-up and a sync go on', async () => {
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
  const forEver = new Promise<void>(() => {});
  vi.spyOn(diagnostics, 'attemptToSendDiagnosticsLog').mockReturnValue(forEver);
  const sync = vi.spyOn(SyncModule, 'synchronizeIfAnyChanges').mockReturnValueOnce(forEver);
  replaceService(network, { isReachable: async () => false });

  report('background');
  report('active');
  await vi.waitFor(() =>
    expect(store.getState().controlFlow.controlFlowCurrentEvent).toBe('APP_STATE_CHANGED_TO_ACTIVE'),
  );
  expect(sync).toHaveBeenCalledOnce();
  report('background');
  report('active');
  await vi.waitFor(() => expect(store.getState().network.isConnected).toBe(false));
});
