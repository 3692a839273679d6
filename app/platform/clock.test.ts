import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { clock } from './clock';

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

const DAY = 24 * 60 * 60 * 1000;

it('fires a timeout on time, even if it is longer than the runtime supports', () => {
  const fired = vi.fn();
  clock().setTimeout(fired, 60 * DAY);
  vi.advanceTimersByTime(60 * DAY - 1);
  expect(fired).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  expect(fired).toHaveBeenCalledTimes(1);
});

it('clears a timeout of 60 days after 50 days', () => {
  const fired = vi.fn();
  const id = clock().setTimeout(fired, 60 * DAY);
  vi.advanceTimersByTime(50 * DAY);
  clock().clearTimeout(id);
  vi.advanceTimersByTime(50 * DAY);
  expect(fired).not.toHaveBeenCalled();
});
