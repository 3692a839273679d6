import { defineService } from './service';
import type { Sqlite } from './sqlite.types';
import type { DatabaseFiles } from './sqliteFiles';
import { createStorageProblems } from './sqliteProblems';

/** SQLite on the script thread. It is large, so it loads when it is first needed. */
export function createBrowserSqlite(): Sqlite {
  const problems = createStorageProblems();
  let loading: Promise<void> | undefined;
  let files: DatabaseFiles | undefined;
  const getFiles = (): DatabaseFiles => {
    if (!files) {
      throw new Error('The database files are not loaded yet');
    }
    return files;
  };

  return {
    initialize() {
      loading ??= import('./sqliteFiles').then(async ({ loadDatabaseFiles }) => {
        files = await loadDatabaseFiles(problems);
      });
      return loading;
    },
    open: (fileName) => getFiles().open(fileName),
    exists: (fileName) => getFiles().find(fileName) !== undefined,
    delete: (fileName) => getFiles().delete(fileName),
    flush: async () => getFiles().saver.saveAll(),
    onProblem: problems.onProblem,
  };
}

export const sqlite = defineService(createBrowserSqlite);
