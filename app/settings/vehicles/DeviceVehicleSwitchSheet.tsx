import { vehicleSwitchPicture } from '../../images/pictures';
import { t } from '../../localization/translations';
import { ActionSheet } from '../../ui/ActionSheet';
import { ActionSheetContent } from '../../ui/ActionSheetContent';
import { Button } from '../../ui/Button';
import { useSheet } from '../../ui/useSheet';

interface DeviceVehicleSwitchSheetProps {
  visible: boolean;
  isLoading: boolean;
  oldName: string;
  newName: string;
  onAccept: () => void;
  onCancel: () => void;
}

/** Offers to move the user's only beacon to their new vehicle. */
export function DeviceVehicleSwitchSheet({
  visible,
  isLoading,
  oldName,
  newName,
  onAccept,
  onCancel,
}: DeviceVehicleSwitchSheetProps) {
  const sheet = useSheet(visible);
  return (
    <ActionSheet ref={sheet} closeOnTouchBackdrop={false}>
      <ActionSheetContent
        imageSource={vehicleSwitchPicture}
        align="center"
        headline={t('settings.vehicles.switch_device.title', { vehicleName: newName })}
        text={t('settings.vehicles.switch_device.text', { oldVehicleName: oldName, newVehicleName: newName })}
        actions={[
          <Button
            key="accept"
            text={t('settings.vehicles.switch_device.button_confirm', { vehicleName: newName })}
            isLoading={isLoading}
            onPress={onAccept}
          />,
          <Button
            key="cancel"
            type="secondary"
            text={t('settings.vehicles.switch_device.button_cancel', { vehicleName: oldName })}
            disabled={isLoading}
            onPress={onCancel}
          />,
        ]}
      />
    </ActionSheet>
  );
}
