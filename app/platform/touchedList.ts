import type { GestureResponderEvent } from 'react-native';

/** The properties that elements have in browsers as well as on phones. */
interface Scrollable {
  scrollTop: number;
  parentElement: Scrollable | null;
}

/**
 * Whether the touched element is in a list that isn't at its top yet, so that pulling it down scrolls the list. Android
 * passes such a touch only to the list, iOS also to everything around it.
 */
export function isListPulled({ target }: Pick<GestureResponderEvent, 'target'>): boolean {
  let element = target as unknown as Scrollable | null;
  while (element && !(element.scrollTop > 0)) {
    element = element.parentElement;
  }
  return element !== null;
}
