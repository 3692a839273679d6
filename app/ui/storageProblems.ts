import { useEffect, useState } from 'react';
import { sqlite } from '../platform/sqlite';
import type { StorageProblem } from '../platform/sqlite.types';
import { addProblem } from '../platform/sqliteProblems';

export type StandingProblem = Exclude<StorageProblem['kind'], 'solved'>;

/** The problems of the phone's storage that a person should know of now, the oldest first. */
export function useStorageProblems(): { problems: StandingProblem[]; dismiss: (problem: StandingProblem) => void } {
  const [standing, setStanding] = useState<readonly StorageProblem[]>([]);

  useEffect(() => sqlite().onProblem((problem) => setStanding((current) => addProblem(current, problem))), []);
  return {
    problems: [...new Set(standing.map(({ kind }) => kind as StandingProblem))],
    dismiss: (dismissed) => setStanding((current) => current.filter(({ kind }) => kind !== dismissed)),
  };
}
