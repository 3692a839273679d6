import { toStored } from './property';
import { createTableQuery } from './query';
import { Results } from './results';
import type { Store } from './store';
import { asLiveRecord, getRow } from './storedRecord';
import type { ObjectDatabase } from './types';
import { put, upsert } from './upsert';

export function createObjectDatabase(store: Store, schemaVersion: number): ObjectDatabase {
  return {
    path: store.file.path,
    schemaVersion,
    get isInTransaction() {
      return store.isWriting;
    },
    write: (change) => store.write(change),
    upsert(schemaName, values) {
      store.checkWritable();
      return store.write(() => asLiveRecord(upsert(store.getTable(schemaName), values as Record<string, unknown>)));
    },
    put(schemaName, values) {
      store.checkWritable();
      put(store.getTable(schemaName), values as Record<string, unknown>);
    },
    delete(records) {
      const list = Symbol.iterator in records ? [...new Set(records)] : [records];
      store.checkWritable();
      store.write(() => {
        // `records` may be a list that shrinks with each deletion. From its end, no other elements have to move.
        for (const record of list.reverse()) {
          const row = getRow(record);
          if (row?.table.store !== store) {
            throw new TypeError('Only stored records of this database can be deleted');
          }
          row.table.delete(row);
        }
      });
    },
    deleteAll: () => store.clear(),
    get(schemaName, primaryKey) {
      store.checkOpen();
      const table = store.getTable(schemaName);
      if (!table.key) {
        throw new Error(`${table.name} has no primary key`);
      }
      const row = table.findRow(toStored(table.key, primaryKey));
      return row && asLiveRecord(row);
    },
    getAll(schemaName) {
      store.checkOpen();
      return new Results(createTableQuery(store.getTable(schemaName)));
    },
    close: () => store.close(),
  };
}
