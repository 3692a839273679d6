import { expect, it } from 'vitest';
import { Time } from './time';

it.each([
  [0, '00:00', '12:00 AM'],
  [5, '00:05', '12:05 AM'],
  [7 * 60, '07:00', '7:00 AM'],
  [12 * 60 + 30, '12:30', '12:30 PM'],
  [23 * 60 + 59, '23:59', '11:59 PM'],
])('%d minutes after midnight are %s or %s', (minutes, in24h, in12h) => {
  const time = Time.fromMinutes(minutes);
  expect([time.to24hString(), time.to12hString(), time.getTotalMinutes()]).toEqual([in24h, in12h, minutes]);
});

it('rejects times after 23:59', () => {
  expect(() => Time.fromMinutes(1440)).toThrow('Invalid hours: 24');
  expect(() => new Time(1, 60)).toThrow('Invalid minutes: 60');
});
