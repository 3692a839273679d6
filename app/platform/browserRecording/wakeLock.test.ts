import { afterEach, expect, it, vi } from 'vitest';
import { createWakeLock } from './wakeLock';

afterEach(() => {
  vi.unstubAllGlobals();
});

it('requests the wake lock again at the first click if Safari refused it before', async () => {
  const page = Object.assign(new EventTarget(), { visibilityState: 'visible' });
  let isPressed = false;
  let requests = 0;
  let isLit = false;
  vi.stubGlobal('document', page);
  vi.stubGlobal('navigator', {
    wakeLock: {
      async request() {
        requests += 1;
        if (!isPressed) {
          throw new DOMException('Permission was denied', 'NotAllowedError');
        }
        isLit = true;
        return { released: false };
      },
    },
  });
  createWakeLock().set(true);
  await vi.waitFor(() => expect(requests).toBe(1));
  isPressed = true;
  page.dispatchEvent(new Event('click'));
  await vi.waitFor(() => expect(isLit).toBe(true));
});
