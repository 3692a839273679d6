import { createHash } from 'node:crypto';
import type { FastifyInstance } from 'fastify';
import { JobThread } from '../threads/jobThread';
import type { TileJobs } from './tileJobs';

export const MAX_TILE_ZOOM = 18;

interface Tile {
  picture: Buffer;
  etag: string;
}

interface TileParams {
  zoom: number;
  x: number;
  /** With "@2x" at its end for a tile of twice the pixels. */
  y: string;
}

const PARAMS = {
  type: 'object',
  properties: {
    zoom: { type: 'integer', minimum: 0, maximum: MAX_TILE_ZOOM },
    x: { type: 'integer', minimum: 0 },
    y: { type: 'string', pattern: '^\\d{1,6}(@2x)?$' },
  },
};

/** Some ten screens full. */
const MAX_KEPT_TILES = 500;

/** The base map of the app's maps, as pictures of 256 pixels a side in the usual numbering of web maps. */
export function serveTiles(server: FastifyInstance): void {
  const thread = new JobThread<TileJobs>(new URL('./tileJobs.ts', import.meta.url), 'The map');
  server.addHook('onClose', () => thread.stop());
  const kept = new Map<string, Promise<Tile>>();

  const draw = async (zoom: number, x: number, y: number, density: number): Promise<Tile> => {
    const picture = Buffer.from(await thread.run('drawTile', { zoom, x, y, density }));
    return { picture, etag: `"${createHash('sha1').update(picture).digest('base64url')}"` };
  };

  server.get<{ Params: TileParams }>('/map/:zoom/:x/:y.png', { schema: { params: PARAMS } }, async (request, reply) => {
    const { zoom, x, y } = request.params;
    const row = Number.parseInt(y, 10);
    if (x >= 2 ** zoom || row >= 2 ** zoom) {
      return reply.code(404).send({ error: 'The world is not that large.' });
    }
    const key = `${zoom}/${x}/${y}`;
    let tile = kept.get(key);
    if (!tile) {
      tile = draw(zoom, x, row, y.endsWith('@2x') ? 2 : 1);
      tile.catch(() => kept.delete(key));
    }
    // The tile last asked for stands last.
    kept.delete(key);
    kept.set(key, tile);
    if (kept.size > MAX_KEPT_TILES) {
      kept.delete(kept.keys().next().value as string);
    }
    const { picture, etag } = await tile;
    reply.headers({ 'Cache-Control': 'public, max-age=604800', ETag: etag });
    return request.headers['if-none-match'] === etag ? reply.code(304).send() : reply.type('image/png').send(picture);
  });
}
