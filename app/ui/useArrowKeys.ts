import { useRef } from 'react';
import type { View } from 'react-native';

/**
 * Lets the arrow keys go through a list of controls. Each control takes `getItemProps(index)`, and the view around them
 * `listProps`.
 */
export function useArrowKeys() {
  const items = useRef<(View | null)[]>([]);
  const focused = useRef(-1);

  const onKeyDown = (event: { key: string; preventDefault(): void }) => {
    const count = items.current.length;
    const target = {
      ArrowDown: (focused.current + 1) % count,
      ArrowUp: (Math.max(focused.current, 0) - 1 + count) % count,
      Home: 0,
      End: count - 1,
    }[event.key];
    if (target !== undefined) {
      event.preventDefault();
      items.current[target]?.focus();
    }
  };
  return {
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
