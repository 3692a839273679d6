import PhonePicker from '@react-native-community/datetimepicker';
import { Platform } from 'react-native';
import type { DateTimePickerProps } from './dateTimePicker.types';

/** Whether the picker is a dialog with buttons of its own, in place of a part of the screen. */
export const opensDialog = (): boolean => Platform.OS === 'android';

export function DateTimePicker({ label, mode, onChange, onDismiss, ...others }: DateTimePickerProps) {
  return (
    <PhonePicker
      {...others}
      mode={mode as 'date'}
      display={Platform.OS === 'ios' ? 'spinner' : 'default'}
      minuteInterval={1}
      timeZoneOffsetInMinutes={mode === 'datetime' ? undefined : 0}
      accessibilityLabel={label}
      onChange={({ type }, date) => {
        if (type === 'set' && date) {
          onChange(date);
        } else if (type === 'dismissed') {
          onDismiss?.();
        }
      }}
    />
  );
}
