import type { StorageProblem } from './sqlite.types';

type Listener = (problem: StorageProblem) => void;

export interface StorageProblems {
  report(problem: StorageProblem): void;
  onProblem(listener: Listener): () => void;
}

/** Remembers the problems that still stand, since the first ones come up before any screen listens. */
export function createStorageProblems(): StorageProblems {
  const listeners = new Set<Listener>();
  let standing: StorageProblem[] = [];

  return {
    report(problem) {
      // A damaged file stays worth telling; the other problems end together, as soon as everything is on the disk.
      if (problem.kind !== 'damaged') {
        standing = standing.filter((other) => other.kind === 'damaged');
      }
      if (problem.kind !== 'solved') {
        standing.push(problem);
      }
      for (const listener of [...listeners]) {
        listener(problem);
      }
    },
    onProblem(listener) {
      listeners.add(listener);
      for (const problem of standing) {
        listener(problem);
      }
      return () => {
        listeners.delete(listener);
      };
    },
  };
}
