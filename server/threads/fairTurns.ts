import { ReadableRefusal } from '../failures';

/** Of one person, beyond those that one can press for by hand. */
const MAX_WAITING = 100;

interface Job {
  isLarge: boolean;
  start(): void;
}

/**
 * Lets work that takes much memory begin only when there is room: one job of each person at a time, one large one
 * of all, and a few others. Whoever waits longest is next, and small jobs pass large ones.
 */
export class FairTurns {
  /** By person; who was served last comes last. */
  private readonly waiting = new Map<string, Job[]>();
  private readonly running = new Map<string, Job>();

  constructor(private readonly maxRunning: number) {}

  run<T>(userId: string, isLarge: boolean, work: () => Promise<T>): Promise<T> {
    const jobs = this.waiting.get(userId) ?? [];
    if (jobs.length >= MAX_WAITING) {
      return Promise.reject(new ReadableRefusal(503, 'pages.refusals.busy'));
    }
    return new Promise<T>((resolve, reject) => {
      const start = () => {
        work()
          .then(resolve, reject)
          .finally(() => {
            this.running.delete(userId);
            this.putLast(userId);
            this.startNext();
          });
      };
      this.waiting.set(userId, [...jobs, { isLarge, start }]);
      this.startNext();
    });
  }

  private putLast(userId: string): void {
    const jobs = this.waiting.get(userId) ?? [];
    this.waiting.delete(userId);
    if (jobs.length > 0) {
      this.waiting.set(userId, jobs);
    }
  }

  private startNext(): void {
    for (const [userId, [job, ...others]] of [...this.waiting]) {
      const isHeldUp = job?.isLarge && [...this.running.values()].some(({ isLarge }) => isLarge);
      if (!job || isHeldUp || this.running.has(userId) || this.running.size >= this.maxRunning) {
        continue;
      }
      this.waiting.set(userId, others);
      this.running.set(userId, job);
      job.start();
    }
  }
}
