import { RefusedError } from './refusedError';

const MAX_LENGTH = 100;

/** For those that an answer repeats: a long one, asked for again and again, would fill the memory. */
export function checkNames(names: readonly string[]): void {
  if (names.some((name) => name.length > MAX_LENGTH)) {
    throw new RefusedError(400, `A name has ${MAX_LENGTH} letters at most.`);
  }
}
