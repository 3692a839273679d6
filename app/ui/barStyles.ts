import { StyleSheet } from 'react-native';
import { isBrowser } from '../foundation/platformFacts';
import { Spacing } from './sizes';

/** Of the icon buttons at the ends of a bar. */
export const BAR_BUTTON_SIZE = 44;

/**
 * A title between two ends. Both ends are equally wide as long as there is room, and neither cuts what stands there:
 * the title gives way. Phones know no least width of a content, so that there a long label moves the title a little.
 */
export const barStyles = StyleSheet.create({
  end: {
    flexGrow: 1,
    ...(isBrowser()
      ? { flexShrink: 0, flexBasis: 0, minWidth: 'auto' }
      : { flexShrink: 1, flexBasis: 'auto', minWidth: BAR_BUTTON_SIZE }),
  },
  title: { flexShrink: isBrowser() ? 1 : 1000, paddingHorizontal: Spacing.s02 },
});
