import { expect, it, vi } from 'vitest';
import { BitWriter } from './engine/bits';
import { getStoredForm } from './storedRoute';

it.each(['write', 'writeAround', 'writeBytes'] as const)('tells a version apart that packs otherwise: %s', (method) => {
  const form = getStoredForm();
  vi.spyOn(BitWriter.prototype, method).mockImplementationOnce(() => {});
  expect(getStoredForm()).not.toBe(form);
});
