import { readdir, rm, stat } from 'node:fs/promises';
import { join, relative } from 'node:path';
import type { ServerDatabase } from './database';
import { RefusedError } from './failures';

/** What the smallest file takes on the disk. */
const BLOCK_BYTES = 4096;
const MAX_NAMESAKES = 100;
/** One account, or one visitor, gets so much of the room. */
const SHARE = 1 / 8;
const CHECK_MILLIS = 60 * 60 * 1000;
/** A file that is still being written has no place on the disk yet. */
const WRITING_MILLIS = 10 * 60 * 1000;

interface StoredLog {
  path: string;
  owner: string;
  network: string;
  bytes: number;
  storedAt: number;
}

/** Keeps the diagnostics logs within a limit: the oldest make room for new ones. */
export class DiagnosticsRoom {
  private checkedAt = 0;

  constructor(
    private readonly database: ServerDatabase,
    private readonly folder: string,
    private readonly maxBytes: number,
  ) {}

  /**
   * Counts a file before it is written, so that many at once cannot pass the limit together. `undo` is for a file that
   * could not be written.
   */
  async reserve(wanted: { path: string; owner: string; network: string; length: number }) {
    await this.followDisk();
    const { owner, network } = wanted;
    const reserved = this.database.transaction(() => {
      const { path, former } = this.findPath(wanted.path, owner);
      const log = { path, owner, network, bytes: wanted.length + BLOCK_BYTES, storedAt: Date.now() };
      this.forget(path);
      const removed = this.makeRoom(log);
      this.save(log);
      return { path, former, removed };
    })();
    for (const path of reserved.removed) {
      await rm(join(this.folder, path), { force: true });
    }
    const undo = () => (reserved.former ? this.save(reserved.former) : this.forget(reserved.path));
    return { path: reserved.path, undo };
  }

  private findPath(wanted: string, owner: string): { path: string; former?: StoredLog } {
    const find = this.database.prepare<[string], StoredLog>(
      'SELECT path, owner_hash AS owner, network, bytes, stored_at AS storedAt FROM diagnostics_log WHERE path = ?',
    );
    for (let count = 1; count <= MAX_NAMESAKES; count++) {
      const path = count === 1 ? wanted : wanted.replace(/\.txt$/, `-${count}.txt`);
      const former = find.get(path);
      if (!former || former.owner === owner) {
        return { path, former };
      }
    }
    throw new RefusedError(409, 'There are too many files of this name.');
  }

  /** Who fills their share loses their own oldest files first. Gives the paths of those that have to go. */
  private makeRoom({ path, network, bytes }: StoredLog): string[] {
    const account = path.slice(0, path.indexOf('/') + 1);
    const removed: string[] = [];
    for (const [condition, value, limit] of [
      ['network = ?', network, this.maxBytes * SHARE],
      ["substr(path, 1, instr(path, '/')) = ?", account, this.maxBytes * SHARE],
      ['? IS NOT NULL', '', this.maxBytes],
    ] as const) {
      if (bytes > limit) {
        throw new RefusedError(507, 'This file is too large for the storage.');
      }
      const total = this.database.prepare(`SELECT total(bytes) FROM diagnostics_log WHERE ${condition}`).pluck();
      let missing = (total.get(value) as number) + bytes - limit;
      const oldest = this.database
        .prepare<[string, number], Pick<StoredLog, 'path' | 'bytes'>>(
          `SELECT path, bytes FROM diagnostics_log WHERE ${condition} ORDER BY stored_at, path LIMIT ?`,
        )
        .all(value, Math.max(0, Math.ceil(missing / BLOCK_BYTES)));
      for (const log of oldest) {
        if (missing <= 0) {
          break;
        }
        this.forget(log.path);
        removed.push(log.path);
        missing -= log.bytes;
      }
    }
    return removed;
  }

  /** Somebody may have tidied the folder by hand, or a crash left a file that nobody counts. */
  private async followDisk(): Promise<void> {
    const now = Date.now();
    if (now - this.checkedAt < CHECK_MILLIS) {
      return;
    }
    this.checkedAt = now;
    const entries = await readdir(this.folder, { recursive: true, withFileTypes: true }).catch(() => []);
    const found = new Set(
      entries
        .filter((entry) => entry.isFile())
        .map((entry) => relative(this.folder, join(entry.parentPath, entry.name))),
    );
    const counted = this.database
      .prepare<[], { path: string; storedAt: number }>('SELECT path, stored_at AS storedAt FROM diagnostics_log')
      .all();
    for (const { path, storedAt } of counted) {
      if (!found.delete(path) && storedAt < now - WRITING_MILLIS) {
        this.forget(path);
      }
    }
    for (const path of found) {
      const file = await stat(join(this.folder, path)).catch(() => undefined);
      if (file && file.mtimeMs < now - WRITING_MILLIS) {
        this.save({ path, owner: '', network: '', bytes: file.size + BLOCK_BYTES, storedAt: Math.round(file.mtimeMs) });
      }
    }
  }

  private save(log: StoredLog): void {
    this.database
      .prepare(
        `INSERT OR REPLACE INTO diagnostics_log (path, owner_hash, network, bytes, stored_at)
         VALUES (:path, :owner, :network, :bytes, :storedAt)`,
      )
      .run(log);
  }

  private forget(path: string): void {
    this.database.prepare('DELETE FROM diagnostics_log WHERE path = ?').run(path);
  }
}
