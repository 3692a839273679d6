import { expect, test } from 'vitest';
import { readSettings } from './settings';

test('one word takes the public servers for maps, but for those that are named', () => {
  expect(readSettings({ JORVELA_MAPS: 'openstreetmap', JORVELA_OSRM: 'http://localhost:5000/' })).toMatchObject({
    osrmAddress: 'http://localhost:5000',
    photonAddress: 'https://photon.komoot.io',
    tilesAddress: 'https://tile.openstreetmap.org/{z}/{x}/{y}.png',
  });
  expect(readSettings({ JORVELA_OSRM: '' })).toMatchObject({ osrmAddress: undefined, tilesAddress: undefined });
});

test.each([
  { JORVELA_MAPS: 'google' },
  { JORVELA_OSRM: 'localhost:5000' },
  // The log would show it with each failure.
  { JORVELA_PHOTON: 'http://ann:secret@localhost:2322' },
  { JORVELA_TILES: 'http://localhost:8088/tile.png' },
])('a start says what is wrong with %j', (env) => {
  expect(() => readSettings(env)).toThrow(Object.keys(env)[0]);
});
