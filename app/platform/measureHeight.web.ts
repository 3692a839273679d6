import type { View } from 'react-native';

/**
 * In a layout effect, returns the height before the user sees the view: `onLayout` reports it one frame later, or many
 * if the page is busy. Returns nothing while another screen covers this one.
 */
export const measureHeight = (view: View | null): number | undefined =>
  (view as unknown as Element | null)?.getBoundingClientRect().height || undefined;
