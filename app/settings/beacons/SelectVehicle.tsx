import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { t } from '../../localization/translations';
import { ActionSheetTypeStyle } from '../../ui/actionSheetStyles';
import { Button } from '../../ui/Button';
import { Headline } from '../../ui/Headline';
import { RadioButtonGroup, type RadioOption } from '../../ui/RadioButtonGroup';
import { Spacing } from '../../ui/sizes';

interface SelectVehicleProps {
  vehicles: readonly RadioOption[];
  onVehicleSelected: (vehicleId: string) => void;
}

export function SelectVehicle({ vehicles, onVehicleSelected }: SelectVehicleProps) {
  const [selectedId, setSelectedId] = useState(vehicles[0]?.optionKey);
  return (
    <View style={[ActionSheetTypeStyle.actionSheet, styles.content]}>
      <Headline size={4} text={t('settings.devices.select_vehicle_question')} />
      <RadioButtonGroup
        buttonData={vehicles}
        selectedOptionKey={selectedId}
        onTap={setSelectedId}
        textAfterCheckBox
        hideDivider
        itemStyle={styles.option}
      />
      <Button text={t('buttons.update')} onPress={() => selectedId && onVehicleSelected(selectedId)} />
    </View>
  );
}

const styles = StyleSheet.create({ content: { gap: Spacing.s05 }, option: { paddingHorizontal: 0 } });
