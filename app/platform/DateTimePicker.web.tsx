import { type ChangeEvent, createElement } from 'react';
import type { DateTimeMode, DateTimePickerProps } from './dateTimePicker.types';

/** Whether the picker is a dialog with buttons of its own, in place of a part of the screen. */
export const opensDialog = (): boolean => false;

const MINUTE = 60_000;

/** The browser's own field. */
export function DateTimePicker({
  value,
  minimumDate,
  maximumDate,
  mode,
  locale,
  label,
  onChange,
}: DateTimePickerProps) {
  return createElement('input', {
    type: mode === 'datetime' ? 'datetime-local' : mode,
    lang: locale,
    'aria-label': label,
    defaultValue: toFieldText(value, mode),
    min: minimumDate && toFieldText(minimumDate, mode),
    max: maximumDate && toFieldText(maximumDate, mode),
    onChange({ target }: ChangeEvent<HTMLInputElement>) {
      const text = completeYear(target.value);
      const date = YEAR_BEGUN.test(text) ? undefined : fromFieldText(text, value, mode);
      onChange(Number.isNaN(date?.getTime()) ? undefined : date);
    },
    style: {
      boxSizing: 'border-box',
      width: '100%',
      minHeight: 48,
      padding: '8px 12px',
      border: '1px solid #BDBDBD',
      borderRadius: 4,
      background: '#FFFFFF',
      color: '#121212',
      font: '18px OpenSans, sans-serif',
    },
  });
}

/** The field takes "26" for a year of its own. */
const completeYear = (text: string): string => text.replace(/^00(?=\d\d-)/, '20');

const YEAR_BEGUN = /^0\d{3}-/;

/** A browser's field takes ISO 8601 text without a zone. */
function toFieldText(date: Date, mode: DateTimeMode): string {
  if (mode === 'datetime') {
    return new Date(date.getTime() - date.getTimezoneOffset() * MINUTE).toISOString().slice(0, 16);
  }
  const text = date.toISOString();
  return mode === 'date' ? text.slice(0, 10) : text.slice(11, 16);
}

/** Keeps the part of `former` that the field doesn't show. */
function fromFieldText(text: string, former: Date, mode: DateTimeMode): Date {
  const [day, time] = former.toISOString().split('T');
  switch (mode) {
    case 'date':
      return new Date(`${text}T${time}`);
    case 'time':
      return new Date(`${day}T${text}:00.000Z`);
    case 'datetime':
      return new Date(text);
  }
}
