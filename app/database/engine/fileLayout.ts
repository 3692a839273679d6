import type { SqliteDatabase } from '../../platform/sqlite.types';
import { createOwnedTable } from './ownedRecords';
import { type ColumnProperty, createProperties, describeColumn, isColumn } from './property';
import { quote } from './sql';
import { getLinkTableName, isOwned } from './storedList';
import type { SchemaDefinition } from './types';

/** The schemas with which a file was written, kept in the file itself so that a later version can read it. */
export interface StoredLayout {
  schemaVersion: number;
  schemas: SchemaDefinition[];
}

const LAYOUT_TABLE = '_layout';

export function readLayout(file: SqliteDatabase): StoredLayout | undefined {
  const isNew = !file.prepare(`SELECT 1 FROM sqlite_master WHERE name = '${LAYOUT_TABLE}'`).get();
  const [schemaVersion, schemas] = isNew ? [] : (file.prepare(`SELECT * FROM ${LAYOUT_TABLE}`).get() ?? []);
  return typeof schemas === 'string'
    ? { schemaVersion: schemaVersion as number, schemas: JSON.parse(schemas) }
    : undefined;
}

export function writeLayout(file: SqliteDatabase, { schemaVersion, schemas }: StoredLayout): void {
  file.exec(`CREATE TABLE IF NOT EXISTS ${LAYOUT_TABLE} (schemaVersion INTEGER, schemas TEXT)`);
  file.exec(`DELETE FROM ${LAYOUT_TABLE}`);
  file.prepare(`INSERT INTO ${LAYOUT_TABLE} VALUES (?, ?)`).run(schemaVersion, JSON.stringify(schemas));
}

/**
 * The row id tells the order of creation. Texts come last: a long one, such as a route, would lie in the way of every
 * column after it.
 */
export function createTable(file: SqliteDatabase, schema: SchemaDefinition): void {
  const properties = createProperties(schema).filter(isColumn);
  const isText = ({ definition }: ColumnProperty) => definition.type === 'text' || definition.type === 'textMap';
  const columns = [...properties.filter((property) => !isText(property)), ...properties.filter(isText)].map(
    describeColumn,
  );
  file.exec(`CREATE TABLE ${quote(schema.name)} (_row INTEGER PRIMARY KEY, ${columns.join(', ')})`);
}

export function createLinkTables(file: SqliteDatabase, schema: SchemaDefinition): void {
  for (const property of createProperties(schema)) {
    if (isOwned(property)) {
      createOwnedTable(file, property);
    } else if (property.definition.type === 'list') {
      const name = getLinkTableName(property);
      file.exec(
        `CREATE TABLE IF NOT EXISTS ${name} ` +
          '(owner INTEGER, position INTEGER, target INTEGER, PRIMARY KEY (owner, position)) WITHOUT ROWID',
      );
      file.exec(`CREATE INDEX IF NOT EXISTS ${quote(`${schema.name}.${property.name}.target`)} ON ${name} (target)`);
    }
  }
}

export function getIndexes(schema: SchemaDefinition): { name: string; sql: string; isKey: boolean }[] {
  return createProperties(schema).flatMap((property) => {
    const { indexed } = property.definition;
    const isKey = property.name === schema.primaryKey;
    const orders = Array.isArray(indexed) ? indexed.map((order: string) => [order]) : isKey || indexed ? [[]] : [];
    return orders.map((order) => {
      const columns = [property.name, ...order];
      const name = [schema.name, ...columns, 'index'].join('.');
      const on = `${quote(schema.name)} (${columns.map(quote).join(', ')})`;
      return { name, sql: `CREATE ${isKey ? 'UNIQUE ' : ''}INDEX ${quote(name)} ON ${on}`, isKey };
    });
  });
}
