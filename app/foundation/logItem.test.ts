import { expect, it } from 'vitest';
import { installFakeClock } from '../platform/testing/fakeClock';
import { getLogItem, LogItemType } from './logItem';

it('makes entries with ids of their own, and none of data without a JSON form', () => {
  installFakeClock('2024-03-05T12:00:00.000Z');
  const [first, second] = [getLogItem(LogItemType.SYNC), getLogItem(LogItemType.SYNC)];
  expect(first).toMatchObject({ type: 22, data: '{}', time: new Date('2024-03-05T12:00:00.000Z') });
  expect(first?.id).not.toBe(second?.id);
  const circular: Record<string, unknown> = {};
  circular.self = circular;
  expect(getLogItem(LogItemType.SYNC, circular)).toBeUndefined();
});
