import type { ReactNode, Ref } from 'react';
import { BottomSheet, type SheetHandle } from './BottomSheet';

interface ActionSheetProps {
  ref?: Ref<SheetHandle>;
  /** As a rule one `ActionSheetContent`. */
  children: ReactNode;
  onClose?: () => void;
  backdropOpacity?: number;
  closeOnTouchBackdrop?: boolean;
}

/** A card over the lower part of the screen, with something to decide. */
export function ActionSheet(props: ActionSheetProps) {
  return <BottomSheet {...props} />;
}
