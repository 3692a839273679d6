import { useEffect, useState } from 'react';
import { sqlite } from '../platform/sqlite';
import type { StorageProblem } from '../platform/sqlite.types';

export type StandingProblem = Exclude<StorageProblem['kind'], 'solved'>;

/** The problems of the phone's storage that a person should know of now, the oldest first. */
export function useStorageProblems(): { problems: StandingProblem[]; dismiss: (problem: StandingProblem) => void } {
  const [problems, setProblems] = useState<StandingProblem[]>([]);

  useEffect(
    () =>
      sqlite().onProblem(({ kind }) => {
        // A damaged file stays worth telling; the other problems follow and end one another.
        setProblems((current) => {
          const staying = current.filter((problem) => (kind === 'damaged') !== (problem === 'damaged'));
          return kind === 'solved' ? staying : [...staying, kind];
        });
      }),
    [],
  );
  return { problems, dismiss: (dismissed) => setProblems((current) => current.filter((one) => one !== dismissed)) };
}
