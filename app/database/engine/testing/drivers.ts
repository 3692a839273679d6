import { beforeEach, describe, vi } from 'vitest';
import { replaceService } from '../../../platform/service';
import { sqlite } from '../../../platform/sqlite';
import { createBrowserSqlite } from '../../../platform/sqlite.web';
import { stubBrowserStorage } from '../../../platform/testing/browserStorage';

/** Runs the tests on each SQLite that can run here: that of Node, which every test has, and that of browsers. */
export function describeOnEachDriver(name: string, tests: () => void): void {
  describe(`${name}, in Node`, tests);
  describe(`${name}, in a browser`, () => {
    beforeEach(async () => {
      stubBrowserStorage();
      const browserSqlite = createBrowserSqlite();
      await browserSqlite.initialize();
      replaceService(sqlite, browserSqlite);
      return () => {
        vi.unstubAllGlobals();
      };
    });
    tests();
  });
}
