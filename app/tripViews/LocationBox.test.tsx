// @vitest-environment page
import { expect, it } from 'vitest';
import { draw } from '../ui/testing/draw';
import { LocationBox } from './LocationBox';

const DATE = new Date(2026, 2, 4, 16, 5);
const ADDRESS = { name: null, address: 'Vasagatan 12', postalDistrictString: null };
const OFFICE = { name: 'Office', address: 'Vasagatan 12', postalDistrictString: 'Göteborg' };
const DISTRICT = { name: null, address: null, postalDistrictString: 'Göteborg' };
const TOWN = { name: null, address: 'Kungsbacka', postalDistrictString: 'Kungsbacka' };

it.each([
  ['a saved place', { isStart: true, location: OFFICE }, 'OfficeVasagatan 12, Göteborg|4 Mar 202616:05'],
  ['an address alone', { isStart: true, location: ADDRESS }, 'Vasagatan 12|4 Mar 202616:05'],
  ['a town', { isStart: true, location: TOWN }, 'Kungsbacka|4 Mar 202616:05'],
  ['a district alone', { isStart: true, location: DISTRICT }, 'Göteborg|4 Mar 202616:05'],
  [
    'a place that only the trip names',
    { isStart: true, placeholder: 'Avenyn' },
    'Select a locationAvenyn|4 Mar 202616:05',
  ],
  ['a missing stop', { isStart: false }, 'Select stop location'],
  [
    'the stop of a running trip',
    { isStart: false, tripIsActive: true, placeholder: 'x' },
    "We'll add the location once the trip's over|...",
  ],
  ['an inbox card', { isStart: true, layout: 'inboxCard', location: ADDRESS }, 'Vasagatan 12|16:05'],
  ['an inbox card without a place', { isStart: false, layout: 'inboxCard' }, 'Choose a location|16:05'],
] as const)('shows the right texts for %s', async (_, props, texts) => {
  const presses: string[] = [];
  const { page, press } = await draw(
    <LocationBox
      date={DATE}
      onPress={() => presses.push('place')}
      onDateTimePress={() => presses.push('time')}
      {...props}
    />,
  );
  const areas = [...page.querySelectorAll('[data-testid]')].map((area) => area.textContent);
  expect(areas.join('|')).toBe(texts);
  await press(`trip-change-${props.isStart ? 'start' : 'stop'}-location-button-testID`);
  expect(presses).toEqual('tripIsActive' in props ? [] : ['place']);
});
