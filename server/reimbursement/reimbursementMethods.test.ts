import { expect, test } from 'vitest';
import { changeMethod, getMethodOn } from './reimbursementMethods';

test('a workplace keeps how it paid before the day of a change, however often that changes', () => {
  let workplace: Record<string, unknown> = { reimbursementMethod: 'standard' };
  const change = (method: string, from?: string) => {
    workplace = { ...workplace, ...changeMethod(workplace, method, from) };
  };
  change('none', '2025-04-06');
  change('custom', '2025-07-01');
  change('custom', '2025-08-01');
  const days = ['2023-01-01', '2025-04-05', '2025-04-06', '2025-06-30', '2025-07-01', '2026-04-06'];
  const getMethods = () => days.map((day) => getMethodOn(day, workplace));
  expect(getMethods()).toEqual(['standard', 'standard', 'none', 'none', 'custom', 'custom']);
  change('none', '2026-04-06');
  expect(getMethods()).toEqual(['standard', 'standard', 'none', 'none', 'custom', 'none']);
  change('standard', '2025-04-06');
  expect(getMethods()).toEqual(Array(6).fill('standard'));
  change('custom', '2026-04-06');
  change('none');
  expect(getMethods()).toEqual(Array(6).fill('none'));
});
