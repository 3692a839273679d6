import { clock } from '../clock';
import { isPageHidden } from '../simulation/pageVisibility';
import type { StorageProblems } from './sqliteProblems';

const NAME = 'jorvela.database';
/** A page that is just closing, as before a reload, gives its lock back within this time. */
const PATIENCE_MILLIS = 500;
/** How long another tab may take to answer; one that takes longer notices at its next save that it was replaced. */
const ANSWER_MILLIS = 300;

/** Keeps the database files from other tabs. */
export class SqliteLock {
  private release: (() => void) | undefined;

  constructor(private readonly problems: StorageProblems) {}

  /** Waits until no other tab has the files. */
  async take(): Promise<void> {
    let isReported = false;
    let timer: number | undefined;
    // A page that is busy with its own start may get its answer late, so time alone tells nothing of other tabs.
    const onOtherTab = () => {
      timer ??= clock().setTimeout(() => {
        isReported = true;
        this.problems.report({ kind: 'openElsewhere' });
      }, PATIENCE_MILLIS);
    };
    // Browsers keep locks from plain http pages of other hosts than this machine. Where a page may store nothing, they refuse
    // them, and there is nothing to guard.
    this.release = await (navigator.locks
      ? holdLock(navigator.locks, onOtherTab).catch(() => undefined)
      : holdByAsking(onOtherTab));
    if (timer !== undefined) {
      clock().clearTimeout(timer);
    }
    if (isReported) {
      this.problems.report({ kind: 'solved' });
    }
  }

  giveBack(): void {
    this.release?.();
    this.release = undefined;
  }
}

/** Gives the function that lets it go. */
function holdLock(locks: LockManager, onOtherTab: () => void): Promise<() => void> {
  return new Promise((resolve, reject) => {
    let waiting: AbortController | undefined;
    const hold = () => {
      document.removeEventListener('visibilitychange', wait);
      return new Promise<void>(resolve);
    };
    // Out of sight it would take the files from a tab that somebody leaves for a moment, or fall asleep with them.
    const wait = () => {
      waiting?.abort();
      waiting = new AbortController();
      if (!isPageHidden()) {
        const { signal } = waiting;
        locks.request(NAME, { signal }, hold).catch((error) => signal.aborted || reject(error));
      }
    };
    locks
      .request(NAME, { ifAvailable: true }, (lock) => {
        if (lock) {
          return hold();
        }
        onOtherTab();
        document.addEventListener('visibilitychange', wait);
        wait();
        return undefined;
      })
      .catch(reject);
  });
}

/** Tabs that have the files, or wait for them longer, answer every tab that asks. */
async function holdByAsking(onOtherTab: () => void): Promise<() => void> {
  const channel = new BroadcastChannel(NAME);
  const since = Date.now() + Math.random();
  let isHolding = false;
  let isAnswered = false;
  channel.onmessage = ({ data }: MessageEvent<{ ask: number } | { answer: number }>) => {
    if ('answer' in data) {
      if (data.answer === since) {
        isAnswered = true;
        onOtherTab();
      }
    } else if (isHolding || data.ask > since) {
      channel.postMessage({ answer: data.ask });
    }
  };
  do {
    isAnswered = false;
    channel.postMessage({ ask: since });
    await new Promise<void>((resolve) => void clock().setTimeout(resolve, ANSWER_MILLIS));
  } while (isAnswered);
  isHolding = true;
  return () => channel.close();
}
