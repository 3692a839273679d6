import type { PagedFile } from './sqlitePagedFile';
import { PAGE_SIZE } from './sqlitePageMemory';
import { getPageSum } from './sqlitePageSum';

/** So many pages, eight megabytes, lie in one settled part. Stored files rely on it. */
export const PAGES_PER_PART = 1024;

/**
 * Pages that have long been as they are, stored as one piece. The browser reads it many times as fast as single pages,
 * and without the script thread. A page that is stored for itself too has changed since.
 */
export interface SettledPart {
  pages: Blob;
  /** Of each page, since nobody looks at most of them in a run of the app. */
  sums: Int32Array;
}

/** Nothing of the file may be unsaved. */
export function createSettledPart(file: PagedFile, part: number): SettledPart {
  const start = part * PAGES_PER_PART;
  const length = Math.min(PAGES_PER_PART, file.pages.length - start);
  const pages = Array.from({ length }, (_, index) => file.pages.get(start + index) as Uint8Array<ArrayBuffer>);
  // A page that was not checked yet keeps its sum: a new one would make damage look sound.
  const sums = pages.map((page, index) => file.uncheckedSums.get(start + index) ?? getPageSum(page, start + index));
  return { pages: new Blob(pages), sums: Int32Array.from(sums) };
}

export function isSettledPart(value: unknown): value is SettledPart {
  const { pages, sums } = (value ?? {}) as Partial<SettledPart>;
  return pages instanceof Blob && sums instanceof Int32Array && pages.size === sums.length * PAGE_SIZE;
}
