import type { SqliteDatabase } from '../../platform/sqlite.types';
import { createIndexes, createLinkTables, createTable, type StoredLayout } from './fileLayout';
import { createProperties, describe, fromStored, getStoredDefault, isColumn, type Property } from './property';
import { quote } from './sql';
import { getLinkTableName } from './storedList';
import type { OldDatabase, SchemaDefinition } from './types';

/** What a required property holds after it was added without a default, or was null before. */
const EMPTY_VALUES = {
  text: "''",
  int: '0',
  float: '0',
  bool: '0',
  date: '0',
  intList: "'[]'",
  textMap: "'{}'",
} as const;

const getOldName = (schemaName: string) => quote(`old ${schemaName}`);

/**
 * Brings the tables of an older file to the present schemas. The former ones stay beside them for the migration, until
 * `finishConversion`. Rows keep their ids, and with them their order and the links between them.
 */
export function convertTables(file: SqliteDatabase, old: StoredLayout, schemas: readonly SchemaDefinition[]): void {
  const indexes = file.prepare("SELECT name FROM sqlite_master WHERE type = 'index' AND sql IS NOT NULL").all();
  for (const [name] of indexes) {
    file.exec(`DROP INDEX ${quote(name as string)}`);
  }
  for (const schema of old.schemas) {
    file.exec(`ALTER TABLE ${quote(schema.name)} RENAME TO ${getOldName(schema.name)}`);
  }
  dropLinksOfFormerLists(file, old, schemas);
  for (const schema of schemas) {
    createTable(file, schema);
    const oldSchema = old.schemas.find(({ name }) => name === schema.name);
    if (oldSchema) {
      copyRows(file, oldSchema, schema);
    }
    createLinkTables(file, schema);
    if (schema.primaryKey) {
      file.exec(`CREATE INDEX ${getKeyIndex(schema)} ON ${quote(schema.name)} (${quote(schema.primaryKey)})`);
    }
  }
}

/** For looking records up during the migration, when keys may still be missing. */
const getKeyIndex = (schema: SchemaDefinition) => quote(`new ${schema.name}`);

export function finishConversion(file: SqliteDatabase, old: StoredLayout, schemas: readonly SchemaDefinition[]): void {
  for (const schema of old.schemas) {
    file.exec(`DROP TABLE ${getOldName(schema.name)}`);
  }
  for (const schema of schemas) {
    const { name, primaryKey } = schema;
    if (primaryKey && file.prepare(`SELECT 1 FROM ${quote(name)} WHERE ${quote(primaryKey)} IS NULL`).get()) {
      throw new Error(`A ${name} record has no ${primaryKey}`);
    }
    file.exec(`DROP INDEX IF EXISTS ${getKeyIndex(schema)}`);
    createIndexes(file, schema);
  }
}

export function createOldDatabase(file: SqliteDatabase, { schemaVersion, schemas }: StoredLayout): OldDatabase {
  return {
    schemaVersion,
    getAll(schemaName) {
      const schema = schemas.find(({ name }) => name === schemaName);
      if (!schema) {
        return [];
      }
      const columns = createProperties(schema).filter(isColumn);
      const names = columns.map(({ name }) => quote(name)).join(', ');
      return file
        .prepare(`SELECT _row, ${names} FROM ${getOldName(schemaName)} ORDER BY _row`)
        .all()
        .map((row) =>
          Object.fromEntries(columns.map((column) => [column.name, fromStored(column, row[column.column] ?? null)])),
        );
    },
  };
}

function copyRows(file: SqliteDatabase, oldSchema: SchemaDefinition, schema: SchemaDefinition): void {
  const oldProperties = new Map(createProperties(oldSchema).map((property) => [property.name, property]));
  const columns = createProperties(schema).filter(isColumn);
  const values = columns.map((column) => {
    // A key that is missing is left for the migration to fill in; an empty one would be the same for all records.
    const empty = column.name === schema.primaryKey ? 'NULL' : describeEmptyValue(column);
    const old = oldProperties.get(column.name);
    const isKept = old?.definition.type === column.definition.type;
    return isKept
      ? column.definition.optional
        ? quote(column.name)
        : `coalesce(${quote(column.name)}, ${empty})`
      : empty;
  });
  file.exec(
    `INSERT INTO ${quote(schema.name)} (_row, ${columns.map(({ name }) => quote(name)).join(', ')}) ` +
      `SELECT _row, ${values.join(', ')} FROM ${getOldName(schema.name)}`,
  );
}

function describeEmptyValue(property: Property): string {
  const value = getStoredDefault(property);
  if (value === undefined) {
    return EMPTY_VALUES[property.definition.type as keyof typeof EMPTY_VALUES];
  }
  return typeof value === 'string' ? `'${value.replaceAll("'", "''")}'` : String(value);
}

function dropLinksOfFormerLists(file: SqliteDatabase, old: StoredLayout, schemas: readonly SchemaDefinition[]): void {
  const lists = new Set(schemas.flatMap(createProperties).map(describeList));
  for (const property of old.schemas.flatMap(createProperties)) {
    if (property.definition.type === 'list' && !lists.has(describeList(property))) {
      file.exec(`DROP TABLE ${getLinkTableName(property)}`);
    }
  }
}

function describeList(property: Property): string {
  return property.definition.type === 'list' ? `${describe(property)}: ${property.definition.of}` : '';
}
