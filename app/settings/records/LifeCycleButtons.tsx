import { useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { t } from '../../localization/translations';
import { ActionSheet } from '../../ui/ActionSheet';
import type { SheetHandle } from '../../ui/BottomSheet';
import { Button } from '../../ui/Button';
import { getEditOrganisationButtonText, getEditVehicleButtonText } from '../../ui/settingsTexts';
import { Spacing } from '../../ui/sizes';
import { ArchiveResource } from './ArchiveResource';
import type { RecordKind } from './recordKinds';
import { useLifeCycle } from './useLifeCycle';

interface LifeCycleButtonsProps {
  kind: RecordKind;
  id: string;
  isArchived: boolean;
  hasIBeaconConnected?: boolean;
  goBack: () => void;
}

/** The buttons that archive a vehicle or workplace, or that restore or delete an archived one. */
export function LifeCycleButtons({ kind, id, isArchived, hasIBeaconConnected, goBack }: LifeCycleButtonsProps) {
  const confirmationSheet = useRef<SheetHandle>(null);
  const { canArchive, archive, restore, remove } = useLifeCycle(kind, id, goBack);
  const isVehicle = kind === 'vehicle';
  const testName = isVehicle ? 'vehicle' : 'workplace';
  const askToArchive = () => {
    if (canArchive()) {
      confirmationSheet.current?.show();
    }
  };
  return (
    <View style={styles.buttons}>
      {isArchived ? (
        <>
          <Button
            text={t(`record_actions.restore.${kind}`)}
            onPress={restore}
            setTestID={`restore-${testName}-button-testID`}
          />
          <Button
            type="danger"
            text={isVehicle ? getEditVehicleButtonText(true) : getEditOrganisationButtonText(true)}
            onPress={remove}
          />
        </>
      ) : (
        <Button
          type="secondary"
          text={t(`record_actions.archive.${kind}`)}
          onPress={askToArchive}
          setTestID={`archive-${testName}-button-testID`}
        />
      )}
      <ActionSheet ref={confirmationSheet}>
        <ArchiveResource
          itemsType={kind}
          hasIBeaconConnected={hasIBeaconConnected}
          onClose={() => confirmationSheet.current?.hide()}
          onAccept={() => {
            confirmationSheet.current?.hide();
            archive();
          }}
        />
      </ActionSheet>
    </View>
  );
}

const styles = StyleSheet.create({ buttons: { gap: Spacing.s04, marginTop: Spacing.s05 } });
