import { getStartOfPeriod, isSameDate, serializeDate } from '../foundation/dates';
import { getPrettyMonthNameFromDate } from '../localization/dateFormats';
import { getTripCountText } from './countTexts';

export interface PickerItem {
  id: string;
  key: string;
  text: string;
  value: string;
  selected: boolean;
}

export interface MonthPickerItem {
  key: string;
  text: string;
  textRight: string;
  value: string;
  selected: boolean;
}

interface MonthEntry {
  date: Date;
  tripCount: number;
}

interface Named {
  id: string;
  name: string;
}

export function getListItems(entries: Iterable<Named>, selectedId?: string | null): PickerItem[] {
  return Array.from(entries, ({ id, name }) => ({ id, key: id, text: name, value: id, selected: id === selectedId }));
}

export const getListItemsFromRealmResults = getListItems;

export function getMonthItem({ date, tripCount }: MonthEntry, selectedDate?: Date | null): MonthPickerItem {
  const start = getStartOfPeriod(date, 'month');
  const key = serializeDate(start);
  return {
    key,
    value: key,
    text: getPrettyMonthNameFromDate(start),
    textRight: getTripCountText(tripCount),
    selected: Boolean(selectedDate) && isSameDate(start, selectedDate as Date),
  };
}
