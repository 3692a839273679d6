// @vitest-environment page
import { act } from 'react';
import { expect, it, vi } from 'vitest';
import { keyValueStorage } from '../foundation/keyValueStorage';
import { showScreen } from '../onboarding/testing/showScreen';
import { clipboard } from '../platform/clipboard';
import { replaceService } from '../platform/service';
import { installFakeClock } from '../platform/testing/fakeClock';
import { ClipboardCardContainer } from './ClipboardCard';

it('offers a copied address until the user refuses access to the clipboard', async () => {
  await keyValueStorage.initialize();
  const time = installFakeClock('2024-05-06T08:00:00Z');
  let text = '  Main Street 1 ';
  const getText = vi.fn(async () => text);
  replaceService(clipboard, { hasText: async () => true, getText });
  const onPaste = vi.fn();
  const show = async () => {
    const drawn = await showScreen(<ClipboardCardContainer onPaste={onPaste} />);
    await act(() => time.advance(1000));
    return drawn;
  };

  const card = await show();
  await card.press('Paste from clipboardMain Street 1');
  expect(onPaste).toHaveBeenCalledWith('Main Street 1');
  await card.remove();

  text = '';
  const refused = await show();
  await refused.remove();
  getText.mockClear();
  text = 'Main Street 2';
  expect((await show()).page.textContent).toBe('');
  expect(getText).not.toHaveBeenCalled();
});
