// @vitest-environment page
import { expect, it } from 'vitest';
import { showScreen } from '../../onboarding/testing/showScreen';
import { http } from '../../platform/http';
import { replaceService } from '../../platform/service';
import { useTypesOfCountry } from './useTypesOfCountry';

function TypesStatus({ isConnected }: { isConnected: boolean }) {
  return useTypesOfCountry('DK', isConnected, () => {}).isLoading ? 'loading' : 'ready';
}

it('hides the loader if the phone goes offline before the server has answered', async () => {
  replaceService(http, { fetch: () => new Promise(() => {}) });
  const { page, update } = await showScreen(<TypesStatus isConnected />);
  expect(page.textContent).toBe('loading');
  await update(<TypesStatus isConnected={false} />);
  expect(page.textContent).toBe('ready');
});
