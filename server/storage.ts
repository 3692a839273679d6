import { createHash, randomBytes, randomUUID } from 'node:crypto';
import { mkdir, rename, rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { FastifyInstance, FastifyRequest } from 'fastify';
import type { ServerDatabase } from './database';

const TOKEN_LIFETIME_MILLIS = 60 * 60 * 1000;
/** A week of a busy phone's verbose log stays well below this. */
const MAX_FILE_BYTES = 50 * 1024 * 1024;

interface FileParams {
  userId: string;
  kind: string;
  fileName: string;
}

const FILE_PARAMS = {
  type: 'object',
  properties: {
    userId: { type: 'string', pattern: '^[\\w-]{1,64}$' },
    kind: { type: 'string', enum: ['tracking', 'syncing'] },
    fileName: { type: 'string', pattern: '^[\\w-]{1,128}\\.txt$' },
  },
};

/**
 * The bucket for diagnostics logs. A phone signs in anonymously, then puts its file; it cannot read what lies there,
 * since the logs tell where people have been. The files are in the folder `diagnostics` of the data folder.
 */
export function serveStorage(server: FastifyInstance, database: ServerDatabase, dataFolder: string): void {
  server.post('/storage/diagnostics/sign-in', async () => {
    const token = randomBytes(32).toString('hex');
    database.prepare('DELETE FROM anonymous_sign_in WHERE expires_at < ?').run(Date.now());
    database
      .prepare('INSERT INTO anonymous_sign_in (token_hash, expires_at) VALUES (?, ?)')
      .run(hashToken(token), Date.now() + TOKEN_LIFETIME_MILLIS);
    return { token };
  });

  const isSignedIn = (request: FastifyRequest) => {
    const token = /^Bearer (\w+)$/.exec(request.headers.authorization ?? '')?.[1];
    return (
      token !== undefined &&
      database
        .prepare('SELECT 1 FROM anonymous_sign_in WHERE token_hash = ? AND expires_at >= ?')
        .get(hashToken(token), Date.now()) !== undefined
    );
  };

  server.register(async (bucket) => {
    bucket.removeAllContentTypeParsers();
    bucket.addContentTypeParser(
      '*',
      { parseAs: 'buffer', bodyLimit: MAX_FILE_BYTES },
      async (_: unknown, body: Buffer) => body,
    );

    bucket.put<{ Params: FileParams; Body: Buffer | undefined }>(
      '/storage/diagnostics/:userId/:kind/:fileName',
      {
        schema: { params: FILE_PARAMS },
        // Asked before the body is read, so that a stranger cannot make the server hold a large file.
        onRequest: async (request, reply) => {
          if (!isSignedIn(request)) {
            return reply.code(401).send({ error: 'Sign in first.' });
          }
        },
      },
      async (request, reply) => {
        const { userId, kind, fileName } = request.params;
        const folder = join(dataFolder, 'diagnostics', userId, kind);
        await mkdir(folder, { recursive: true });
        const unfinished = join(folder, `.${randomUUID()}`);
        try {
          await writeFile(unfinished, request.body ?? '');
          await rename(unfinished, join(folder, fileName));
        } catch (error) {
          // On a full disk, what was written of it would keep the disk full.
          await rm(unfinished, { force: true });
          throw error;
        }
        return reply.code(204).send();
      },
    );
  });
}

function hashToken(token: string): string {
  return createHash('sha256').update(token).digest('hex');
}
