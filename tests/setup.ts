import { afterEach, beforeEach } from 'vitest';
import { keyValueStore } from '../app/platform/keyValueStore';
import { replaceService, restoreServices } from '../app/platform/service';
import { sqlite } from '../app/platform/sqlite';
import { createNodeSqlite } from '../app/platform/sqliteNode';
import { createMemoryKeyValueStore } from '../app/platform/testing/memoryKeyValueStore';

// The same phone on every machine, unless a test chooses another.
globalThis.jorvelaSettings = { os: 'android', osVersion: 34, languageTag: 'en' };

// Each test starts with nothing stored.
beforeEach(() => {
  replaceService(keyValueStore, createMemoryKeyValueStore());
  replaceService(sqlite, createNodeSqlite());
});

afterEach(restoreServices);
