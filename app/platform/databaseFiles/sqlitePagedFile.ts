import type { PageSource } from './sqliteBtree';
import { PAGE_SIZE, type PageMemory } from './sqlitePageMemory';
import { getPageSum } from './sqlitePageSum';
import type { SchemaEntry } from './sqliteSalvage';

/** What storage keeps of a file in a second place, for the case that its own account of its tables is damaged. */
export interface StoredSchema {
  fileName: string;
  /** SQLite counts the changes of the tables. */
  version: number;
  tables: SchemaEntry[];
}

const SCHEMA_VERSION_OFFSET = 40;

/** A database file in memory that knows what of it storage lacks. */
export class PagedFile {
  /** Numbers of pages, from 0, that could not be read from storage. A file that has some is never opened. */
  damagedPages = new Set<number>();
  /** The sums of pages that nobody has looked at yet. */
  uncheckedSums = new Map<number, number>();
  /** Pages that storage holds each for itself, not in a settled part. */
  singlePages = new Set<number>();
  /** Pages that storage holds in their former form, without a sum. */
  unsealedPages = new Set<number>();
  /** Whether the unsealed pages are known to be sound. */
  isChecked = false;
  storedSchema: StoredSchema | undefined;
  state: 'live' | 'keptAside' | 'deleted' = 'live';
  /** Counts every change of the file, also of its name, length or state. */
  changes = 0;
  savedChanges = 0;
  /** Each page that storage lacks, with the number of its last change. */
  readonly unsaved = new Map<number, number>();
  /** How many pages storage may hold; those beyond the end of the file are removed with the next save. */
  storedPages = 0;
  /** Asked before each save: half a transaction must not reach storage. */
  isInTransaction: () => boolean = () => false;

  constructor(
    readonly id: number,
    public name: string,
    private readonly onChange: () => void,
    readonly pages: PageMemory,
  ) {}

  get schemaVersion(): number | undefined {
    const first = this.pages.get(0);
    return first && new DataView(first.buffer, first.byteOffset).getUint32(SCHEMA_VERSION_OFFSET);
  }

  /** Whether storage lacks something of it. */
  get isChanged(): boolean {
    return this.changes > this.savedChanges || (this.isChecked && this.unsealedPages.size > 0);
  }

  get size(): number {
    return this.pages.length * PAGE_SIZE;
  }

  /** Whether the page is as it was stored. */
  isSound(number: number): boolean {
    const sum = this.uncheckedSums.get(number);
    if (sum !== undefined) {
      this.uncheckedSums.delete(number);
      if (getPageSum(this.pages.get(number) as Uint8Array, number) !== sum) {
        this.damagedPages.add(number);
      }
    }
    return !this.damagedPages.has(number);
  }

  /** Fills `target`. Beyond the end of the file it gets zeros, and the answer is false. */
  read(offset: number, target: Uint8Array): boolean {
    // SQLite reads a page or a part of one, never across two.
    const page = this.pages.get(Math.floor(offset / PAGE_SIZE));
    if (!page) {
      target.fill(0);
      return false;
    }
    const start = offset % PAGE_SIZE;
    target.set(page.subarray(start, start + target.length));
    return true;
  }

  write(offset: number, source: Uint8Array): void {
    const number = offset / PAGE_SIZE;
    if (!Number.isInteger(number) || source.length !== PAGE_SIZE) {
      throw new Error(`Not a whole page: ${source.length} bytes at ${offset}`);
    }
    this.touch();
    // A later page may be written first.
    for (let added = this.pages.length; added < number; added++) {
      this.unsaved.set(added, this.changes);
    }
    this.pages.length = Math.max(this.pages.length, number + 1);
    this.pages.get(number)?.set(source);
    this.uncheckedSums.delete(number);
    this.unsaved.set(number, this.changes);
  }

  truncate(size: number): void {
    const length = Math.ceil(size / PAGE_SIZE);
    for (let number = length; number < this.pages.length; number += 1) {
      this.unsaved.delete(number);
      this.unsealedPages.delete(number);
      this.uncheckedSums.delete(number);
    }
    this.pages.length = Math.min(this.pages.length, length);
    this.touch();
  }

  /** Ends its use; what storage holds of it is then removed or, under the new name, left as it is. */
  retire(state: 'deleted' | 'keptAside', name = this.name): void {
    this.state = state;
    this.name = name;
    this.pages.length = 0;
    this.unsaved.clear();
    this.damagedPages.clear();
    this.unsealedPages.clear();
    this.uncheckedSums.clear();
    this.singlePages.clear();
    this.touch();
  }

  /** Storage has lost its copy. */
  markUnsaved(): void {
    this.touch();
    this.storedSchema = undefined;
    this.singlePages.clear();
    for (let number = 0; number < this.pages.length; number++) {
      if (this.isSound(number)) {
        this.unsaved.set(number, this.changes);
      }
    }
  }

  /** Storage holds the file as it was after that many changes. */
  markSaved(changes: number): void {
    this.savedChanges = Math.max(this.savedChanges, changes);
    for (const [number, change] of this.unsaved) {
      if (change <= changes) {
        this.unsaved.delete(number);
      }
    }
  }

  rename(name: string): void {
    this.name = name;
    this.touch();
  }

  /** The pages as SQLite numbers them, from 1. */
  createSource(): PageSource {
    return {
      pageSize: PAGE_SIZE,
      pageCount: this.pages.length,
      getPage: (number) => (this.isSound(number - 1) ? this.pages.get(number - 1) : undefined),
    };
  }

  private touch(): void {
    this.changes += 1;
    this.onChange();
  }
}
