import type { IsListPulled } from './touchedList.types';

export const isListPulled: IsListPulled = () => false;
