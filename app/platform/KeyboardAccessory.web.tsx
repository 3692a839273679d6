import type { ReactNode } from 'react';

/** Browsers show their own bar above the keyboard. */
export function KeyboardAccessory(_: { id: string; children: ReactNode }) {
  return null;
}
