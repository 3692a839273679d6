export type DateTimeMode = 'date' | 'time' | 'datetime';

export interface DateTimePickerProps {
  value: Date;
  minimumDate?: Date;
  maximumDate?: Date;
  mode: DateTimeMode;
  /** Whether the other part of date and time is asked for in a dialog of its own. */
  isPart?: boolean;
  /** Such as "da-DK". */
  locale: string;
  /** For people who don't see the picker. */
  label: string;
  /**
   * Dates and times alone are shown and set in UTC, both together in the phone's time zone. Nothing comes while one that is
   * typed is unfinished.
   */
  onChange: (date: Date | undefined) => void;
  /** The person closed a dialog of the system without a choice. */
  onDismiss?: () => void;
}
