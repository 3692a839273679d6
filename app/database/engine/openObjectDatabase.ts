import { sqlite } from '../../platform/sqlite';
import type { SqliteDatabase } from '../../platform/sqlite.types';
import { createIndexes, createLinkTables, createTable, readLayout, type StoredLayout, writeLayout } from './fileLayout';
import { convertTables, createOldDatabase, finishConversion } from './migrateFile';
import { createObjectDatabase } from './objectDatabase';
import { Store } from './store';
import type { DatabaseOptions, ObjectDatabase } from './types';

/** Opens or creates a file. One of an older version is converted first; when that fails it stays as it was. */
export function openObjectDatabase(options: DatabaseOptions): ObjectDatabase {
  const file = sqlite().open(options.fileName);
  try {
    prepareFile(file, options);
    return createObjectDatabase(new Store(file, options.schemas), options.schemaVersion);
  } catch (error) {
    file.close();
    throw error;
  }
}

function prepareFile(file: SqliteDatabase, options: DatabaseOptions): void {
  const { schemas, schemaVersion } = options;
  const stored = readLayout(file);
  if (stored && stored.schemaVersion > schemaVersion) {
    throw new Error(`"${options.fileName}" was written by a later version of the app (${stored.schemaVersion})`);
  }
  if (stored?.schemaVersion === schemaVersion) {
    if (JSON.stringify(stored.schemas) !== JSON.stringify(schemas)) {
      throw new Error(`The schemas of "${options.fileName}" changed, but not their version ${schemaVersion}`);
    }
    return;
  }
  file.exec('BEGIN');
  if (stored) {
    convertTables(file, stored, schemas);
    runMigration(file, options, stored);
    finishConversion(file, stored, schemas);
  } else {
    for (const schema of schemas) {
      createTable(file, schema);
      createLinkTables(file, schema);
      createIndexes(file, schema);
    }
  }
  writeLayout(file, { schemaVersion, schemas: [...schemas] });
  file.exec('COMMIT');
}

function runMigration(file: SqliteDatabase, options: DatabaseOptions, stored: StoredLayout): void {
  const { schemas, schemaVersion, migration } = options;
  if (migration) {
    const store = new Store(file, schemas);
    store.migrate(() => migration(createOldDatabase(file, stored), createObjectDatabase(store, schemaVersion)));
  }
}
