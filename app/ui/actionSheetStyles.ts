import type { ViewStyle } from 'react-native';
import { imageStyleAutoAdjustHeight } from './componentStyles';
import { CornerRadius, Spacing } from './sizes';

export const ActionSheetTypeStyle = {
  actionSheet: {
    borderTopLeftRadius: CornerRadius.default,
    borderTopRightRadius: CornerRadius.default,
    padding: Spacing.s06,
  },
  close: { position: 'absolute', right: Spacing.s05, top: Spacing.s05, zIndex: 3 },
  image: { marginBottom: Spacing.s05 },
  imageSource: imageStyleAutoAdjustHeight('60%', 1.571),
  label: { marginBottom: Spacing.s04 },
  headline: { marginBottom: Spacing.s05 },
  text: { marginBottom: Spacing.s05 },
  buttons: { marginTop: Spacing.s05 },
} as const satisfies Record<string, ViewStyle | ReturnType<typeof imageStyleAutoAdjustHeight>>;
