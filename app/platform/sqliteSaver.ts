import type { PagedFile } from './sqlitePagedFile';
import type { StorageProblems } from './sqliteProblems';
import { NotOwnerError, SqliteStorage } from './sqliteStorage';

const RETRY_MILLIS = 10_000;
/** A transaction that is open between two turns of the script thread keeps its file from being saved. */
const TRANSACTION_MILLIS = 100;

/**
 * Brings the files' finished transactions to storage, soon after they end and in their order. Transactions that finish
 * while a save runs go together with the next one.
 */
export class SqliteSaver {
  private running: Promise<void> | undefined;
  private timer: ReturnType<typeof setTimeout> | undefined;
  private isRequested = false;
  private hasProblem = false;
  private lostTo: NotOwnerError | undefined;
  private owner: number | undefined;

  /** Without storage, which could not be read then, the files live in memory until it answers and proves empty. */
  constructor(
    private readonly files: readonly PagedFile[],
    private storage: SqliteStorage | undefined,
    private readonly isInTransaction: (file: PagedFile) => boolean,
    private readonly problems: StorageProblems,
  ) {
    this.owner = storage?.owner;
    if (!storage) {
      this.hasProblem = true;
      this.retryAfter(RETRY_MILLIS);
    }
  }

  /** Called at every change of a file, so it does next to nothing. */
  readonly requestSave = (): void => {
    if (this.isRequested || this.running || this.timer !== undefined) {
      return;
    }
    this.isRequested = true;
    queueMicrotask(() => {
      this.isRequested = false;
      // The problem is reported already.
      this.saveAll().catch(() => {});
    });
  };

  /** Resolves when everything finished so far is in storage. */
  saveAll(): Promise<void> {
    this.running ??= this.run();
    return this.running;
  }

  /** For a page that may be gone in a moment: starts before it returns, beside a save that still runs. */
  saveNow(): void {
    this.save().catch(() => {});
  }

  private async run(): Promise<void> {
    try {
      do {
        await this.save();
      } while (this.getFinished().length > 0);
    } finally {
      this.running = undefined;
    }
  }

  private getChanged(): PagedFile[] {
    return this.files.filter((file) => file.changes > file.savedChanges);
  }

  private getFinished(): PagedFile[] {
    return this.getChanged().filter((file) => !this.isInTransaction(file));
  }

  private async save(): Promise<void> {
    if (this.lostTo) {
      throw this.lostTo;
    }
    clearTimeout(this.timer);
    this.timer = undefined;
    try {
      const storage = this.storage ?? (await this.reopen());
      const finished = this.getFinished();
      if (finished.length < this.getChanged().length) {
        this.retryAfter(TRANSACTION_MILLIS);
      }
      if (finished.length > 0) {
        await storage.save(finished);
      }
      if (this.hasProblem) {
        this.hasProblem = false;
        this.problems.report({ kind: 'solved' });
      }
    } catch (error) {
      this.fail(error);
      throw error;
    }
  }

  private async reopen(): Promise<SqliteStorage> {
    const storage = await SqliteStorage.open(this.owner);
    if (storage.isNew) {
      // The browser has thrown its copy away, or there never was one.
      for (const file of this.files) {
        file.markUnsaved();
      }
    } else if (this.owner === undefined) {
      storage.close();
      throw new Error('The stored files could not be read at the start and are left as they are');
    }
    this.owner = storage.owner;
    this.storage = storage;
    return storage;
  }

  private fail(error: unknown): void {
    // The connection itself may be what failed.
    this.storage?.close();
    this.storage = undefined;
    this.hasProblem = true;
    if (error instanceof NotOwnerError) {
      this.lostTo = error;
      this.problems.report({ kind: 'openElsewhere', error });
      return;
    }
    this.retryAfter(RETRY_MILLIS);
    const isFull = error instanceof DOMException && error.name === 'QuotaExceededError';
    this.problems.report({ kind: isFull ? 'full' : this.owner === undefined ? 'blocked' : 'failed', error });
  }

  private retryAfter(millis: number): void {
    clearTimeout(this.timer);
    this.timer = setTimeout(() => {
      this.timer = undefined;
      this.requestSave();
    }, millis);
  }
}
