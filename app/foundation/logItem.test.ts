import { expect, it } from 'vitest';
import { installFakeClock } from '../platform/testing/fakeClock';
import { getLogItem, LogItemType } from './logItem';

it('creates log entries with different ids, but no entry for data that cannot be written as JSON', () => {
  installFakeClock('2024-03-05T12:00:00.000Z');
  const [first, second] = [getLogItem(LogItemType.SYNC), getLogItem(LogItemType.SYNC)];
  expect(first).toMatchObject({ type: 22, data: '{}', time: new Date('2024-03-05T12:00:00.000Z') });
  expect(first?.id).not.toBe(second?.id);
  const circular: Record<string, unknown> = {};
  circular.self = circular;
  expect(getLogItem(LogItemType.SYNC, circular)).toBeUndefined();
});
