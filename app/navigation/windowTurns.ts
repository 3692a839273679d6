import { delay } from '../foundation/asyncHelpers';
import { isBrowser, isIos } from '../foundation/platformFacts';
import { processState } from '../platform/processState';

/** Each opens one window, or closes the one in which the others lie; the first one has its turn. */
export type Turns = (() => void)[];

/** Those over the screens, and then those within each window that stands, the one in front last. */
const memory = processState(() => ({ places: [[]] as Turns[] }));

/**
 * An iPhone opens one window over another, but never a second beside it: that one has to wait until the first is gone. Told
 * to close a window, it closes only those that lie over it: they have to go before.
 */
export const takesWindowTurns = (): boolean => isIos() && !isBrowser();

export const getTurnsOverScreens = (): Turns => memory.places[0] as Turns;

/** For a window that stands. Gives what ends it. */
export function addWindow(turns: Turns): () => void {
  memory.places.push(turns);
  return () => {
    memory.places = memory.places.filter((other) => other !== turns);
  };
}

/** `start` may be called more than once. Gives what ends the turn. */
export function queueForTurn(turns: Turns, start: () => void): () => void {
  turns.push(start);
  turns[0]?.();
  return () => {
    turns.splice(turns.indexOf(start), 1);
    turns[0]?.();
  };
}

/** For a window of the system, over whatever is in front. `show` resolves when it is gone. */
export async function showInTurn<Result>(show: () => Promise<Result>): Promise<Result> {
  if (!takesWindowTurns()) {
    return show();
  }
  // The press that asked for it may close its own window.
  await delay(0);
  let place: Turns;
  let end = () => {};
  do {
    end();
    place = memory.places.at(-1) as Turns;
    await new Promise<void>((resolve) => {
      end = queueForTurn(place, resolve);
    });
    // A window that closed takes its turns along.
  } while (!memory.places.includes(place));
  try {
    return await show();
  } finally {
    end();
  }
}
