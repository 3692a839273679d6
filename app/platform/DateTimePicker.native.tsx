import PhonePicker from '@react-native-community/datetimepicker';
import { useRef, useState } from 'react';
import { Platform } from 'react-native';
import type { DateTimePickerProps } from './dateTimePicker.types';

/** Whether the picker is a dialog with buttons of its own, in place of a part of the screen. */
export const opensDialog = (): boolean => Platform.OS === 'android';

export function DateTimePicker({ label, mode, isPart, onChange, onDismiss, ...others }: DateTimePickerProps) {
  const latest = useRef({ onChange, onDismiss });
  latest.current = { onChange, onDismiss };
  // With other handlers the system's dialog would go back to where it started.
  const [handlers] = useState(() => ({
    onValueChange: (_: unknown, date: Date) => latest.current.onChange(date),
    onDismiss: () => latest.current.onDismiss?.(),
  }));
  return (
    <PhonePicker
      {...others}
      {...handlers}
      mode={mode as 'date'}
      display={Platform.OS === 'ios' ? 'spinner' : 'default'}
      minuteInterval={1}
      timeZoneOffsetInMinutes={mode === 'datetime' || isPart ? undefined : 0}
      accessibilityLabel={label}
    />
  );
}
