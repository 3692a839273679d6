import type { Ref } from 'react';
import { ActionSheet } from '../../ui/ActionSheet';
import { ActionSheetContent } from '../../ui/ActionSheetContent';
import type { SheetHandle } from '../../ui/BottomSheet';
import { Button } from '../../ui/Button';

interface RenameWarningProps {
  ref: Ref<SheetHandle>;
  texts: { title: string; text: string; confirm: string; create: string };
  onRename: () => void;
  onCreate: () => void;
}

/**
 * When users buy a new car, many rename the old one instead of adding a vehicle. That would change its earlier trips
 * too.
 */
export const RenameWarning = ({ ref, texts, onRename, onCreate }: RenameWarningProps) => (
  <ActionSheet ref={ref}>
    <ActionSheetContent
      headline={texts.title}
      text={texts.text}
      align="start"
      actions={[
        <Button key="rename" text={texts.confirm} onPress={onRename} />,
        <Button key="create" type="secondary" text={texts.create} onPress={onCreate} />,
      ]}
    />
  </ActionSheet>
);
