import { clock } from '../platform/clock';

/** Calls `callback` once, also while the app is in the background, and gives the id to clear it with. */
export function setBackgroundTimeout(callback: () => void, millis: number): number {
  return clock().setTimeout(callback, millis);
}

/** For what only screens need, and not soon. Cleared like the others. */
export function setScreenTimeout(callback: () => void, millis: number): number {
  return clock().setTimeout(callback, millis, true);
}

/** An id that has fired or was cleared is ignored. */
export function clearBackgroundTimeout(id: number): void {
  clock().clearTimeout(id);
}

/** Calls `callback` once every `millis` until the function that it gives is called. */
export function repeat(callback: () => void, millis: number, setTimer = setBackgroundTimeout): () => void {
  const schedule = () =>
    setTimer(() => {
      timer = schedule();
      callback();
    }, millis);
  let timer = schedule();
  return () => clearBackgroundTimeout(timer);
}
