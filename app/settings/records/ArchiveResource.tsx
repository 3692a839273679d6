import { StyleSheet, View } from 'react-native';
import { t } from '../../localization/translations';
import { logButtonPressedEvent } from '../../telemetry/analytics';
import { ActionSheetContent } from '../../ui/ActionSheetContent';
import { Button } from '../../ui/Button';
import { ButtonRow } from '../../ui/ButtonRow';
import { Color } from '../../ui/colors';
import { getConfirmArchiveText, getConfirmArchiveTitle } from '../../ui/settingsTexts';
import { CornerRadius, Spacing } from '../../ui/sizes';
import { Text } from '../../ui/Text';
import type { RecordKind } from './recordKinds';

interface ArchiveResourceProps {
  itemsType: RecordKind;
  hasIBeaconConnected?: boolean;
  onAccept: () => void;
  onClose: () => void;
}

/**
 * Asks before a vehicle or workplace is archived. Archiving a vehicle also deletes its beacon, and "Undo" doesn't
 * restore the beacon.
 */
export function ArchiveResource({ itemsType, hasIBeaconConnected, onAccept, onClose }: ArchiveResourceProps) {
  const withLog = (name: string, action: () => void) => () => {
    action();
    logButtonPressedEvent(name, `archive_${itemsType}`);
  };
  return (
    <ActionSheetContent headline={getConfirmArchiveTitle(itemsType)} text={getConfirmArchiveText(itemsType)}>
      {itemsType === 'vehicle' && hasIBeaconConnected && (
        <View style={styles.warning}>
          <Text emphasis text={t('settings.vehicles.archive_confirm.ibeacon_warning.title')} />
          <Text text={t('settings.vehicles.archive_confirm.ibeacon_warning.text')} />
        </View>
      )}
      <ButtonRow style={styles.buttons}>
        <Button type="secondary" text={t('buttons.cancel')} onPress={withLog('cancel', onClose)} />
        <Button
          text={t('buttons.archive')}
          onPress={withLog('archive', onAccept)}
          setTestID="archive-confirmation-button-testID"
        />
      </ButtonRow>
    </ActionSheetContent>
  );
}

const styles = StyleSheet.create({
  warning: {
    gap: Spacing.s02,
    marginTop: Spacing.s05,
    padding: Spacing.s05,
    borderRadius: CornerRadius.default,
    backgroundColor: Color.backgroundScreenPrimary,
  },
  buttons: { marginTop: Spacing.s06 },
});
