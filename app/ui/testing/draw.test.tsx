// @vitest-environment page
import { act } from 'react';
import { expect, it } from 'vitest';
import { Button } from '../Button';
import { draw } from './draw';

const wait = (millis?: number) => act(() => new Promise((resolve) => millis && setTimeout(resolve, millis)));

it.fails.each([
  ['hangs', () => wait()],
  [
    'is slow',
    async () => {
      for (let count = 0; count < 100; count++) {
        await wait(2);
      }
    },
  ],
])('a test times out because it %s', { timeout: 50 }, async (_, work) => {
  await draw(<Button text="Old" />);
  await work();
});

it('still draws components after a test that timed out', async () => {
  for (const text of ['One', 'Two', 'Three']) {
    const { page, remove } = await draw(<Button text={text} />);
    expect(page.textContent).toBe(text);
    await wait(5);
    await remove();
    expect(page.textContent).toBe('');
  }
});
