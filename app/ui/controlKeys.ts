import { useRef } from 'react';
import type { View } from 'react-native';

interface KeyEvent {
  key: string;
  repeat?: boolean;
  shiftKey?: boolean;
  target: View;
  preventDefault(): void;
}

/**
 * Lets the arrow keys go through a list of controls. Each control takes `getItemProps(index)`, and the view around them
 * `listProps`. A menu over the screen holds the Tab key, too.
 */
export function useArrowKeys({ holdsTab = false } = {}) {
  const items = useRef<(View | null)[]>([]);

  const onKeyDown = (event: KeyEvent) => {
    const present = items.current.filter((item) => item !== null);
    const focused = present.indexOf(event.target);
    const last = present.length - 1;
    const next = focused === last ? 0 : focused + 1;
    const previous = focused === 0 ? last : focused - 1;
    const targets: Partial<Record<string, number>> = {
      ArrowDown: next,
      ArrowRight: next,
      ArrowUp: previous,
      ArrowLeft: previous,
      Home: 0,
      End: last,
      Tab: holdsTab ? (event.shiftKey ? previous : next) : undefined,
    };
    const target = targets[event.key];
    // A field within the list has its own use for these keys.
    if (target !== undefined && focused >= 0) {
      event.preventDefault();
      present[target]?.focus();
    }
  };
  return {
    focusItem: (index: number) => items.current[index]?.focus(),
    listProps: { onKeyDown } as object,
    getItemProps: (index: number) => ({
      ref: (item: View | null) => {
        items.current[index] = item;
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
