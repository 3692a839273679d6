import { fileURLToPath } from 'node:url';
import { Worker } from 'node:worker_threads';
import { ReadableRefusal } from '../failures';
import type { Answer, Jobs, Question } from './threadJobs';

/** More jobs than this wait only when somebody asks for the whole world, or for a report in every form at once. */
const MAX_WAITING = 500;
/** Without a job for so long, the thread ends and gives its memory back. */
const IDLE_MILLIS = 10 * 60_000;

interface WaitingJob {
  resolve(result: unknown): void;
  reject(error: Error): void;
}

/**
 * Does the jobs of a script whose work takes long, in a thread of its own that starts with the first job. Other requests
 * never wait while it loads or works. Its type says which jobs the script knows.
 */
export class JobThread<J extends Jobs> {
  private worker: Worker | undefined;
  private readonly waiting = new Map<number, WaitingJob>();
  private lastId = 0;
  private idleTimer: NodeJS.Timeout | undefined;

  /** `subject` is what its failures are said to be of, such as "The map". */
  constructor(
    private readonly script: URL,
    private readonly subject: string,
  ) {}

  get jobCount(): number {
    return this.waiting.size;
  }

  run<N extends keyof J & string>(job: N, input: Parameters<J[N]>[0]): Promise<Awaited<ReturnType<J[N]>>> {
    if (this.waiting.size >= MAX_WAITING) {
      return Promise.reject(new ReadableRefusal(503, 'pages.refusals.busy'));
    }
    return new Promise((resolve, reject) => {
      const id = ++this.lastId;
      this.waiting.set(id, { resolve: resolve as (result: unknown) => void, reject });
      clearTimeout(this.idleTimer);
      this.worker ??= this.start();
      this.worker.postMessage({ id, job, input } satisfies Question);
    });
  }

  async stop(): Promise<void> {
    clearTimeout(this.idleTimer);
    const { worker } = this;
    this.worker = undefined;
    this.rejectAll(new Error(`${this.subject} has stopped.`));
    await worker?.terminate();
  }

  private start(): Worker {
    const worker = new Worker(new URL('./startThread.mjs', import.meta.url), {
      workerData: fileURLToPath(this.script),
      execArgv: [],
    });
    worker.on('message', ({ id, result, error }: Answer) => {
      const job = this.waiting.get(id);
      this.waiting.delete(id);
      if (error === undefined) {
        job?.resolve(result);
      } else {
        job?.reject(error);
      }
      if (this.waiting.size === 0) {
        this.idleTimer = setTimeout(() => this.stop(), IDLE_MILLIS);
        this.idleTimer.unref();
      }
    });
    // The next job starts it anew.
    const end = (error: Error) => {
      if (this.worker === worker) {
        this.worker = undefined;
        this.rejectAll(error);
      }
    };
    worker.on('error', end);
    worker.on('exit', () => end(new Error(`${this.subject} has stopped.`)));
    return worker;
  }

  private rejectAll(error: Error): void {
    for (const job of this.waiting.values()) {
      job.reject(error);
    }
    this.waiting.clear();
  }
}
