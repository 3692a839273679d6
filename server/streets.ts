import { existsSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { hasKeys, onKey } from './keys';
import { readEngines, type ServerSettings } from './settings';

/** Lies in the data folder since somebody has chosen streets. */
const CHOICE = 'streets.txt';
const EXPLANATION =
  'If this file is here when the server starts, it asks free public servers for maps, addresses and routes.\n';

/** Takes the public servers for maps if they were chosen before, and otherwise offers them. Settings go before both. */
export function offerStreets(settings: ServerSettings): void {
  const choice = join(settings.dataFolder, CHOICE);
  const take = () => Object.assign(settings, readEngines({ JORVELA_MAPS: 'openstreetmap' }));
  if (settings.tilesAddress || settings.photonAddress || settings.osrmAddress) {
    return;
  }
  if (existsSync(choice)) {
    take();
    return;
  }
  const state = 'Its map has streets only in Gothenburg.';
  if (!hasKeys()) {
    console.log(`${state} “Streets, addresses and routes” in docs/hosting.md tells how to get those of the world.`);
    return;
  }
  console.log(
    `${state} Press S to have them everywhere: free public servers then learn the address of this one, which places are ` +
      'looked at or searched, and where trips, and the parts of them that a phone missed, begin and end, but not whose.',
  );
  onKey('s', () => {
    writeFileSync(choice, EXPLANATION);
    take();
    console.log(
      'Jorvela now asks them for streets. Where it is open, reload it. ' +
        `To take that back, delete ${choice} and start Jorvela anew.`,
    );
  });
}
