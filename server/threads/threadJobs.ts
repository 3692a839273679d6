import { parentPort } from 'node:worker_threads';

export type Jobs = Record<string, (input: never) => Promise<unknown>>;

export interface Question {
  id: number;
  job: string;
  input: unknown;
}

export interface Answer {
  id: number;
  result?: unknown;
  /** Why the job failed. */
  error?: Error;
}

/** Lets the thread that runs this do jobs for the server. */
export function serveJobs(jobs: Jobs): void {
  parentPort?.on('message', async ({ id, job, input }: Question) => {
    let answer: Answer;
    try {
      answer = { id, result: await jobs[job]?.(input as never) };
    } catch (error) {
      answer = { id, error: error as Error };
    }
    parentPort?.postMessage(answer);
  });
}
