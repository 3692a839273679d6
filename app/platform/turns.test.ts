import { expect, it, vi } from 'vitest';
import { createTurns } from './turns.web';

it('goes on while the timers wait, as those of a hidden tab do', async () => {
  vi.useFakeTimers();
  const order: string[] = [];
  const turns = createTurns();
  turns.next(() => order.push('first'));
  await new Promise<void>((resolve) => {
    turns.next(resolve);
    order.push('now');
  });
  vi.useRealTimers();
  expect(order).toEqual(['now', 'first']);
});
