/** The unit in which SQLite reads and writes, and in which files go to storage. Stored files rely on it. */
export const PAGE_SIZE = 8192;

/** A database file in memory that knows what of it storage lacks. */
export class PagedFile {
  readonly pages: Uint8Array[] = [];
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
  ) {}

  get size(): number {
    return this.pages.length * PAGE_SIZE;
  }

  /** Fills `target`. Beyond the end of the file it gets zeros, and the answer is false. */
  read(offset: number, target: Uint8Array): boolean {
    // SQLite reads a page or a part of one, never across two.
    const page = this.pages[Math.floor(offset / PAGE_SIZE)];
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
    while (this.pages.length <= number) {
      this.unsaved.set(this.pages.length, this.changes);
      this.pages.push(new Uint8Array(PAGE_SIZE));
    }
    this.pages[number]?.set(source);
    this.unsaved.set(number, this.changes);
  }

  truncate(size: number): void {
    const length = Math.ceil(size / PAGE_SIZE);
    for (let number = length; number < this.pages.length; number += 1) {
      this.unsaved.delete(number);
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
    this.touch();
  }

  /** Storage has lost its copy. */
  markUnsaved(): void {
    this.touch();
    for (const number of this.pages.keys()) {
      this.unsaved.set(number, this.changes);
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

  private touch(): void {
    this.changes += 1;
    this.onChange();
  }
}
