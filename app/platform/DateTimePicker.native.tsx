import PhonePicker from '@react-native-community/datetimepicker';
import { useRef, useState } from 'react';
import { Platform } from 'react-native';
import type { DateTimePickerProps } from './dateTimePicker.types';

const DAY_MILLIS = 24 * 60 * 60_000;

/** Whether the picker is a dialog with buttons of its own, in place of a part of the screen. */
export const opensDialog = (): boolean => Platform.OS === 'android';

export function DateTimePicker({ value, label, mode, isPart, onChange, onDismiss, ...others }: DateTimePickerProps) {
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
      // That of iOS takes the first moment of 1970 for no value, and shows the present one: midnight of another day serves.
      value={value.getTime() === 0 ? new Date(DAY_MILLIS) : value}
      mode={mode as 'date'}
      display={Platform.OS === 'ios' ? 'spinner' : 'default'}
      minuteInterval={1}
      // By name: the picker of iOS takes an offset of 0 for none.
      timeZoneName={mode === 'datetime' || isPart ? undefined : 'GMT'}
      accessibilityLabel={label}
    />
  );
}
