import type { StorageProblem } from '../sqlite.types';

type Listener = (problem: StorageProblem) => void;

export interface StorageProblems {
  report(problem: StorageProblem): void;
  onProblem(listener: Listener): () => void;
}

/** What the app cannot mend by itself stays worth telling. */
const LASTING: StorageProblem['kind'][] = ['damaged', 'notLoaded'];

/** The problems that stand after `problem`: those that pass follow one another, and end together when all is stored. */
export function addProblem(standing: readonly StorageProblem[], problem: StorageProblem): StorageProblem[] {
  const staying = LASTING.includes(problem.kind) ? standing : standing.filter(({ kind }) => LASTING.includes(kind));
  return problem.kind === 'solved' ? [...staying] : [...staying, problem];
}

/** Remembers the problems that still stand, since the first ones come up before any screen listens. */
export function createStorageProblems(): StorageProblems {
  const listeners = new Set<Listener>();
  let standing: StorageProblem[] = [];

  return {
    report(problem) {
      standing = addProblem(standing, problem);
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

/** SQLite's own words for the code FULL; not every library hands on the codes. */
export function isFull(error: unknown): boolean {
  return error instanceof Error && /disk is full/.test(error.message);
}
