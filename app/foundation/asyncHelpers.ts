import { clearBackgroundTimeout, setBackgroundTimeout } from './backgroundTimeouts';

/** Counts on in the background. */
export function delay(millis: number): Promise<void> {
  return new Promise((resolve) => {
    setBackgroundTimeout(resolve, millis);
  });
}

/** A `delay` that gives true, by which a saga that races it against an action knows that the time ran out. */
export async function sagaDelay(millis: number): Promise<true> {
  await delay(millis);
  return true;
}

/** Rejects when the promise takes longer. The work behind it goes on; its later result is dropped. */
export function addBackgroundTimeout<T>(promise: Promise<T>, millis: number, label?: string): Promise<T> {
  return limitTime(promise, millis, label, setBackgroundTimeout, clearBackgroundTimeout);
}

/** The same on the ordinary timer, which may stand still while the app is in the background. */
export function addTimeout<T>(promise: Promise<T>, millis: number, label?: string): Promise<T> {
  return limitTime(promise, millis, label, setTimeout, clearTimeout);
}

/** Never rejects. */
export function allSettled<T>(promises: Iterable<T | PromiseLike<T>>): Promise<PromiseSettledResult<Awaited<T>>[]> {
  return Promise.allSettled(promises);
}

function limitTime<T, Id>(
  promise: Promise<T>,
  millis: number,
  label: string | undefined,
  setTimer: (callback: () => void, millis: number) => Id,
  clearTimer: (id: Id) => void,
): Promise<T> {
  return new Promise((resolve, reject) => {
    const timer = setTimer(() => {
      reject(new Error(`${label ? `${label} ` : ''}promise timed out after ${millis} ms.`));
    }, millis);
    promise.then(resolve, reject).finally(() => clearTimer(timer));
  });
}
