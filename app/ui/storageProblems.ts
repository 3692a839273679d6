import { useEffect, useState } from 'react';
import { addProblem } from '../platform/databaseFiles/sqliteProblems';
import { sqlite } from '../platform/sqlite';
import type { StorageProblem } from '../platform/sqlite.types';

export type StandingProblem = Omit<StorageProblem, 'kind'> & {
  kind: Exclude<StorageProblem['kind'], 'solved' | 'takenOver'>;
};

/** The problems of the phone's storage that a person should know of now, the oldest first; several damaged files count. */
export function useStorageProblems(): { problems: StandingProblem[]; dismiss: (problem: StandingProblem) => void } {
  const [standing, setStanding] = useState<readonly StorageProblem[]>([]);

  useEffect(() => sqlite().onProblem((problem) => setStanding((current) => addProblem(current, problem))), []);
  return {
    problems: standing.filter(isStanding),
    dismiss: (dismissed) => setStanding((current) => current.filter((problem) => problem !== dismissed)),
  };
}

const isStanding = (problem: StorageProblem): problem is StandingProblem =>
  problem.kind !== 'solved' && problem.kind !== 'takenOver';
