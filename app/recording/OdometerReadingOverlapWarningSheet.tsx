import { View } from 'react-native';
import { Icon } from '../images/icons';
import { DateFormat, getDateFormatted } from '../localization/dateFormats';
import { t } from '../localization/translations';
import { ActionSheetContent } from '../ui/ActionSheetContent';
import { Button } from '../ui/Button';
import { DateTimeInput } from '../ui/DateTimeInput';
import { FormField } from '../ui/FormField';
import { Font } from '../ui/fonts';
import { Spacing } from '../ui/sizes';

interface OdometerReadingOverlapWarningSheetProps {
  date: Date;
  vehicleName: string;
  /** Formatted like an odometer, with leading zeros. */
  reading: string;
  isTooHigh: boolean;
  onAccept: () => void;
  onClose: () => void;
}

/** Shown for a reading that is lower than the trips suggest, or much higher than the previous reading. */
export function OdometerReadingOverlapWarningSheet({
  date,
  vehicleName,
  reading,
  isTooHigh,
  onAccept,
  onClose,
}: OdometerReadingOverlapWarningSheetProps) {
  const shown = { type: 'dropdown', disabled: true, hideErrorAndInfoText: true, font: Font.subtitleEmphasis } as const;
  return (
    <ActionSheetContent
      headline={t('odometer_reading.create.overlap_warning.title')}
      text={t(`odometer_reading.create.overlap_warning.${isTooHigh ? 'text_high' : 'text'}`)}
      actions={[
        <Button
          key="save"
          text={t('buttons.save')}
          onPress={onAccept}
          setTestID="odometer-reading-overlap-warning-save-button-testID"
        />,
        <Button key="edit" type="secondary" text={t('buttons.edit')} onPress={onClose} />,
      ]}
    >
      <View style={{ gap: Spacing.s03 }}>
        <DateTimeInput
          emphasis
          value={date}
          formatter={(value) => getDateFormatted(value, DateFormat.DateAndTime) ?? ''}
        />
        <FormField {...shown} icon={Icon.vehicle} value={vehicleName} />
        <FormField {...shown} icon={Icon.odometer} value={reading} />
      </View>
    </ActionSheetContent>
  );
}
