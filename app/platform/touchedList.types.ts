import type { GestureResponderEvent } from 'react-native';

/** Whether what was touched lies in a list that can still be pulled down. A phone gives such a touch to the list alone. */
export type IsListPulled = (event: GestureResponderEvent) => boolean;
