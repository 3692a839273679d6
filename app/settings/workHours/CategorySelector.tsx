import { StyleSheet, View } from 'react-native';
import { TRIP_TYPES, TRIP_TYPES_USA } from '../../database/tripCodes';
import { t } from '../../localization/translations';
import { Color } from '../../ui/colors';
import { FormField } from '../../ui/FormField';
import { Menu } from '../../ui/Menu';
import { useMenuVisibility } from '../../ui/screenHooks';
import { Spacing } from '../../ui/sizes';
import { getTripTypeName } from '../../ui/tripTexts';

interface CategorySelectorProps {
  countryId?: string | null;
  insideWorkHours: number;
  outsideWorkHours: number;
  onInsideWorkHoursChange: (tripType: number) => void;
  onOutsideWorkHoursChange: (tripType: number) => void;
}

/** Which type trips get by the time at which they start. */
export function CategorySelector({
  countryId,
  insideWorkHours,
  outsideWorkHours,
  onInsideWorkHoursChange,
  onOutsideWorkHoursChange,
}: CategorySelectorProps) {
  const tripTypes = [...(countryId === 'US' ? TRIP_TYPES_USA : TRIP_TYPES)].sort((a, b) => a - b);
  return (
    <View style={styles.choices}>
      <TripTypeMenu
        label={t('settings.work_hours.within')}
        tripTypes={tripTypes}
        chosen={insideWorkHours}
        onChoose={onInsideWorkHoursChange}
      />
      <TripTypeMenu
        label={t('settings.work_hours.outside')}
        tripTypes={tripTypes}
        chosen={outsideWorkHours}
        onChoose={onOutsideWorkHoursChange}
      />
    </View>
  );
}

interface TripTypeMenuProps {
  label: string;
  tripTypes: readonly number[];
  chosen: number;
  onChoose: (tripType: number) => void;
}

function TripTypeMenu({ label, tripTypes, chosen, onChoose }: TripTypeMenuProps) {
  const [isOpen, setOpen] = useMenuVisibility();
  return (
    <Menu
      visible={isOpen}
      onDismiss={() => setOpen(false)}
      items={tripTypes.map((tripType) => ({
        key: String(tripType),
        value: String(tripType),
        text: getTripTypeName(tripType) ?? '',
        selected: tripType === chosen,
      }))}
      onItemPress={(value) => {
        setOpen(false);
        onChoose(Number(value));
      }}
      anchorButton={
        <FormField
          type="dropdown"
          labelText={label}
          value={getTripTypeName(chosen)}
          hideErrorAndInfoText
          onPress={() => setOpen(true)}
        />
      }
    />
  );
}

const styles = StyleSheet.create({
  choices: { gap: Spacing.s05, padding: Spacing.s05, backgroundColor: Color.backgroundElevated },
});
