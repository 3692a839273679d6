import { createHash } from 'node:crypto';
import { readdirSync, readFileSync, statSync } from 'node:fs';
import { join } from 'node:path';
import type { FastifyInstance } from 'fastify';
import { checkNames } from './checkNames';
import { RefusedError } from './failures';
import type { GraphqlContext, GraphqlPart } from './graphql';

/** The app knows some 20 locales. */
const MAX_MANIFEST_ENTRIES = 50;

interface ManifestEntry {
  locale: string;
  revisionHash: string;
}

interface Table {
  json: string;
  revisionHash: string;
  modifiedAt: number;
}

/**
 * Texts that replace those built into the app: the files `translations/<locale>.json` of the data folder. A corrected
 * file counts at once.
 */
export class Translations {
  private readonly tables = new Map<string, Table>();

  constructor(private readonly dataFolder: string) {}

  /** `locale` comes from outside and is only compared with the names of the files, never made part of a path. */
  find(locale: string): Table | undefined {
    const folder = join(this.dataFolder, 'translations');
    const fileName = listFiles(folder).find((name) => name === `${locale}.json`);
    if (!fileName) {
      return undefined;
    }
    const path = join(folder, fileName);
    const modifiedAt = statSync(path).mtimeMs;
    let table = this.tables.get(fileName);
    if (table?.modifiedAt !== modifiedAt) {
      const json = readFileSync(path, 'utf8');
      table = { json, revisionHash: createHash('md5').update(json).digest('hex'), modifiedAt };
      this.tables.set(fileName, table);
    }
    return table;
  }
}

/** An entry has no `uri` when the app holds the latest table already. */
export function latestTranslations(translations: Translations): GraphqlPart {
  return {
    types: `
      input MobileAppTranslationsState { locale: String! revisionHash: String! }
      type MobileAppTranslations { locale: String! uri: String revisionHash: String! }`,
    queries: 'latestTranslations(manifest: [MobileAppTranslationsState!]!): [MobileAppTranslations!]!',
    resolvers: {
      latestTranslations: ({ manifest }: { manifest: ManifestEntry[] }, { baseAddress }: GraphqlContext) =>
        takeManifest(manifest).map((held) => {
          const revisionHash = translations.find(held.locale)?.revisionHash ?? held.revisionHash;
          const uri = `${baseAddress}/translations/${encodeURIComponent(held.locale)}/${revisionHash}`;
          return { locale: held.locale, revisionHash, uri: revisionHash === held.revisionHash ? null : uri };
        }),
    },
  };
}

function takeManifest(manifest: ManifestEntry[]): ManifestEntry[] {
  if (manifest.length > MAX_MANIFEST_ENTRIES) {
    throw new RefusedError(400, `A manifest has ${MAX_MANIFEST_ENTRIES} entries at most.`);
  }
  checkNames(manifest.flatMap(({ locale, revisionHash }) => [locale, revisionHash]));
  return manifest;
}

export function serveTranslations(server: FastifyInstance, translations: Translations): void {
  server.get<{ Params: ManifestEntry }>('/translations/:locale/:revisionHash', async (request, reply) => {
    const table = translations.find(request.params.locale);
    if (table?.revisionHash !== request.params.revisionHash) {
      return reply.code(404).send({ error: 'There is no such table.' });
    }
    return reply.type('application/json').send(table.json);
  });
}

function listFiles(folder: string): string[] {
  try {
    return readdirSync(folder);
  } catch {
    return [];
  }
}
