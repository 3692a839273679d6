import { expect, it } from 'vitest';
import {
  getVersionDataFromName,
  getVersionDataFromNumber,
  getVersionNameFromNumber,
  getVersionNumberFromName,
  isVersionOlderThanLatest,
} from './versions';

it.each([
  ['4.22.4', 42_204],
  ['14', 140_000],
  ['17.2', 170_200],
  ['17.2.1.9', 170_201],
  ['', Number.NaN],
  ['4.x', Number.NaN],
])('encodes %s as %d', (name, number) => {
  expect(getVersionNumberFromName(name)).toBe(number);
});

it.each([
  [42_204, '4.22.4'],
  [45_050, '4.50.50'],
  [49_999, '4.99.99'],
])('decodes %d as %s', (number, name) => {
  expect(getVersionNameFromNumber(number)).toBe(name);
  expect(getVersionDataFromNumber(number)).toEqual(getVersionDataFromName(name));
});

it('throws for a version name that does not have exactly three parts', () => {
  expect(() => getVersionDataFromName('4.22')).toThrow('Invalid version format');
  expect(() => getVersionDataFromName('4.22.4.1')).toThrow('Invalid version format');
});

it.each([
  ['4.23.0', '4.22.9', true],
  ['4.22.4', '4.22.4', false],
  ['4.22.4', '5.0.0', false],
  ['5.0.0', '4.99.99', true],
  ['4.22.04', '4.22.4', true],
])('if the latest version is %s, version %s is outdated: %s', (latest, current, isOlder) => {
  expect(isVersionOlderThanLatest(getVersionDataFromName(latest), getVersionDataFromName(current))).toBe(isOlder);
});
