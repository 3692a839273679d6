import { expect, test, vi } from 'vitest';
import { changeMethod, getMethodOn } from './reimbursementMethods';

test('an older workplace keeps how it paid in earlier tax years, however often that changes', () => {
  vi.useFakeTimers({ now: new Date('2025-05-01T12:00:00Z') });
  let workplace: Record<string, unknown> = { createdAt: '2022-01-01T00:00:00Z', reimbursementMethod: 'standard' };
  const change = (method: string) => {
    workplace = { ...workplace, ...changeMethod(workplace, method, 'GB') };
  };
  change('none');
  change('custom');
  vi.setSystemTime(new Date('2026-05-01T12:00:00Z'));
  change('none');
  const days = ['2023-01-01', '2025-04-05', '2025-04-06', '2026-04-05', '2026-04-06'];
  expect(days.map((day) => getMethodOn(day, workplace))).toEqual(['standard', 'standard', 'custom', 'custom', 'none']);
  vi.useRealTimers();

  const young = { createdAt: new Date().toISOString(), reimbursementMethod: 'standard' };
  expect(getMethodOn('2019-01-01', { ...young, ...changeMethod(young, 'none', 'GB') })).toBe('none');
});
