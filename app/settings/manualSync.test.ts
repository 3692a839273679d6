import { expect, it } from 'vitest';
import { initRealm, UserDAO } from '../database/userDatabase';
import { UserState } from '../database/userState';
import { alerts } from '../platform/alerts';
import { http } from '../platform/http';
import { replaceService } from '../platform/service';
import { syncByHand } from './manualSync';

const SYNC_ID = '22222222-2222-4222-8222-222222222222';

it.each([
  ['of success', true, () => Response.json({ data: [], syncId: SYNC_ID, errors: [] }), 'Synchronisation done'],
  ['of a server that fails', true, () => new Response('{}', { status: 503 }), 'An error occurred'],
  // By a proxy before it.
  [
    'of a server that takes no such length',
    true,
    () => new Response('<html>', { status: 413 }),
    'too large for the server',
  ],
  ['of a lost connection', false, () => Response.error(), 'No internet connection'],
])('tells %s', async (_, isConnected, answer, text) => {
  UserState.set({ userId: 'anna' });
  initRealm('anna');
  UserDAO().update({ id: 'anna', email: 'a@b.c', name: 'Anna', countryId: 'DK', authToken: 'secret' });
  const shown: string[] = [];
  replaceService(alerts, { show: (title) => shown.push(title) });
  replaceService(http, { fetch: async () => answer() });
  await syncByHand(isConnected);
  expect(shown).toEqual([expect.stringContaining(text)]);
});
