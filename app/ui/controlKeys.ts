import { useRef } from 'react';
import type { View } from 'react-native';

interface KeyEvent {
  key: string;
  repeat?: boolean;
  preventDefault(): void;
}

/**
 * Lets the arrow keys go through a list of controls. Each control takes `getItemProps(index)`, and the view around them
 * `listProps`.
 */
export function useArrowKeys() {
  const items = useRef<(View | null)[]>([]);
  const focused = useRef(-1);

  const onKeyDown = (event: KeyEvent) => {
    const count = items.current.length;
    const next = (focused.current + 1) % count;
    const previous = (Math.max(focused.current, 0) - 1 + count) % count;
    const targets: Partial<Record<string, number>> = {
      ArrowDown: next,
      ArrowRight: next,
      ArrowUp: previous,
      ArrowLeft: previous,
      Home: 0,
      End: count - 1,
    };
    const target = targets[event.key];
    if (target !== undefined) {
      event.preventDefault();
      items.current[target]?.focus();
    }
  };
  return {
    focusItem: (index: number) => items.current[index]?.focus(),
    listProps: { onKeyDown } as object,
    getItemProps: (index: number) => ({
      ref: (item: View | null) => {
        items.current[index] = item;
      },
      onFocus: () => {
        focused.current = index;
      },
    }),
  };
}

/** Only what is a button by its role answers to the space bar of itself, and a link within a text to no key at all. */
export function pressedByKey(press: () => void, pressKey: ' ' | 'Enter' = ' '): object {
  return {
    onKeyDown(event: KeyEvent) {
      if (event.key === pressKey) {
        // It would scroll the page.
        event.preventDefault();
        if (!event.repeat) {
          press();
        }
      }
    },
  };
}
