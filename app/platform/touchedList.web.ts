import type { IsListPulled } from './touchedList.types';

export const isListPulled: IsListPulled = ({ target }) => {
  let element = target as unknown as Element | null;
  while (element && element.scrollTop <= 0) {
    element = element.parentElement;
  }
  return element !== null;
};
