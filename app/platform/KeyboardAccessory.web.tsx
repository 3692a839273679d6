import type { ReactNode } from 'react';

/** Browsers bring a bar of their own. */
export function KeyboardAccessory(_: { id: string; children: ReactNode }) {
  return null;
}
