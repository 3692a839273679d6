import { expect, it } from 'vitest';
import { runtime } from '../platform/runtime';
import { replaceService } from '../platform/service';
import * as facts from './platformFacts';

it.each<[os: string, version: number | string, isPad: boolean, trueFacts: string[]]>([
  ['android', 28, false, ['isAndroid']],
  ['android', 29, true, ['isAndroid', 'isAndroid10OrAbove']],
  ['android', 32, false, ['isAndroid', 'isAndroid10OrAbove', 'isAndroid11OrAbove', 'isAndroid12OrAbove']],
  [
    'android',
    33,
    false,
    ['isAndroid', 'isAndroid10OrAbove', 'isAndroid11OrAbove', 'isAndroid12OrAbove', 'isAndroid13OrAbove'],
  ],
  ['ios', '12.4', false, ['isIos', 'isIos11OrAbove']],
  ['ios', '13.0.1', true, ['isIos', 'isIpad', 'isIos11OrAbove', 'isIos13OrAbove']],
  ['ios', '14.2', false, ['isIos', 'isIos11OrAbove', 'isIos13OrAbove', 'isIos14OrAbove']],
])('recognises the platform and version of %s %s', (os, version, isPad, trueFacts) => {
  replaceService(runtime, { getOS: () => os, getOSVersion: () => version, isPad: () => isPad, isBrowser: () => false });
  const found = Object.entries(facts).filter(([name, fact]) => name.startsWith('is') && fact());
  expect(found.map(([name]) => name).sort()).toEqual(trueFacts.sort());
  expect(facts.getPlatform()).toBe(os);
});
