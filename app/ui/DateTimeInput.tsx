import { useState } from 'react';
import { Icon } from '../images/icons';
import { FormField } from './FormField';
import { JVDatePickerModal } from './JVDatePickerModal';

interface DateTimeInputProps {
  label: string;
  value: Date;
  minDate?: Date;
  formatter: (date: Date) => string;
  onChange: (date: Date) => void;
}

/** A field that shows a date with its time and asks for another one when it is pressed. */
export function DateTimeInput({ label, value, minDate, formatter, onChange }: DateTimeInputProps) {
  const [isPickerOpen, setPickerOpen] = useState(false);
  return (
    <>
      <FormField
        type="dropdown"
        labelText={label}
        icon={Icon.time}
        value={formatter(value)}
        hideErrorAndInfoText
        onPress={() => setPickerOpen(true)}
      />
      <JVDatePickerModal
        visible={isPickerOpen}
        date={value}
        minDate={minDate}
        closePress={(date) => {
          setPickerOpen(false);
          onChange(date);
        }}
        cancelPress={() => setPickerOpen(false)}
      />
    </>
  );
}
