import type { ReactNode } from 'react';
import { InputAccessoryView } from 'react-native';
import { runtime } from './runtime';

/** Stands on top of the keyboard of an iPhone while a text input names it as its `inputAccessoryViewID`. */
export function KeyboardAccessory({ id, children }: { id: string; children: ReactNode }) {
  return runtime().getOS() === 'ios' && <InputAccessoryView nativeID={id}>{children}</InputAccessoryView>;
}
