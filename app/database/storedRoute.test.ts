import { expect, it, vi } from 'vitest';
import { BitWriter } from './engine/bits';
import * as packedRoute from './packedRoute';
import { getStoredForm } from './storedRoute';

it.each(['write', 'writeAround', 'writeBytes'] as const)('tells a version apart that packs otherwise: %s', (method) => {
  const form = getStoredForm();
  vi.spyOn(BitWriter.prototype, method).mockImplementationOnce(() => {});
  expect(getStoredForm()).not.toBe(form);
});

it.each(['time', 'accuracy', 'battery', 'speed', 'note', 'invalid', 'alt'])(
  'tells a version apart that reads a member of routes otherwise: %s',
  (member) => {
    const form = getStoredForm();
    const { unpackRoute } = packedRoute;
    vi.spyOn(packedRoute, 'unpackRoute').mockImplementationOnce((tripId, route) =>
      unpackRoute(tripId, route).map((point) => ({ ...point, [member]: null })),
    );
    expect(getStoredForm()).not.toBe(form);
  },
);
