import { expect, it } from 'vitest';
import { isSameStreet } from './locationPosition';

const createFormState = (text: string) => {
  const [address, zipcity] = text.split(', ');
  return { address, zipcity, countryName: '', isPinPosition: false };
};

it.each([
  ['Damrak 12 B, 1012 AB Amsterdam', 'damrak 14, 1012 LG Amsterdam', true],
  ['350 5th Ave, New York 10118', '352 5th Ave, New York', true],
  ['350 5th Ave, New York', '350 6th Ave, New York', false],
  ['Algade 1, 5500 Middelfart', 'Algade 1, 4000 Roskilde', false],
])('%s and %s are in the same street: %s', (one, other, expected) => {
  expect(isSameStreet(createFormState(one), createFormState(other))).toBe(expected);
});
