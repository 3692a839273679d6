import { isPageHidden, onPageVisibility } from './pageVisibility';

interface WakeLock {
  /** Whether the screen has to stay on. */
  set(isWanted: boolean): void;
}

/** Without it a phone in its holder falls asleep, and the page with it. */
export function createWakeLock(): WakeLock {
  let isWanted = false;
  let lock: Promise<WakeLockSentinel | undefined> | undefined;

  async function change(held: WakeLockSentinel | undefined): Promise<WakeLockSentinel | undefined> {
    if (!isWanted) {
      await held?.release();
      return undefined;
    }
    return held?.released === false || isPageHidden() ? held : globalThis.navigator.wakeLock?.request('screen');
  }

  /** One after the other. The browser refuses when the battery is low; the trip goes on without it. */
  function update(): void {
    lock = (lock ?? Promise.resolve(undefined)).then(change).catch(() => undefined);
  }

  return {
    set(wanted) {
      if (wanted === isWanted) {
        return;
      }
      isWanted = wanted;
      if (!lock) {
        // The browser takes it back from a page that was hidden, and Safari gives none before somebody has pressed there.
        onPageVisibility(update);
        globalThis.document?.addEventListener('click', update, true);
      }
      update();
    },
  };
}
