import type { GestureResponderEvent } from 'react-native';

/** Phones have this part of a browser's elements, too. */
interface Scrollable {
  scrollTop: number;
  parentElement: Scrollable | null;
}

/**
 * Whether what was touched lies in a list that can still be pulled down. Android gives such a touch to the list alone,
 * iOS to all around it as well.
 */
export function isListPulled({ target }: Pick<GestureResponderEvent, 'target'>): boolean {
  let element = target as unknown as Scrollable | null;
  while (element && !(element.scrollTop > 0)) {
    element = element.parentElement;
  }
  return element !== null;
}
