import { createHash } from 'node:crypto';
import { Engine } from './engine';
import { type StoredTile, TileStore } from './tileStore';

/** As a browser asks for them. */
const TILES_AT_ONCE = 6;
/** Many a server draws a picture only when somebody first asks for it. Whoever looks next has it. */
const MAX_MILLIS = 15_000;
/** Whoever moves a map all the time sees as many in an hour. Nobody can fetch whole countries through this server. */
const MAX_TILES_PER_HOUR = 3000;
const HOUR_MILLIS = 60 * 60_000;

const PICTURES = ['image/png', 'image/jpeg', 'image/webp'];
/** Of a source that doesn't say how long its pictures may be kept. */
const LIFETIME_SECONDS = 7 * 24 * 60 * 60;

/** Fetches the pictures of another server's street map, and keeps them as long as that allows. */
export class StreetTiles {
  private readonly engine: Engine;
  private readonly store: TileStore;
  /** By network, within this hour. */
  private readonly fetched = new Map<string, number>();
  private hour = 0;

  /** `address` holds {z}, {x} and {y}, and {r} if it has sharp pictures, too. */
  constructor(
    private readonly address: string,
    dataFolder: string,
  ) {
    this.engine = new Engine(address, TILES_AT_ONCE, MAX_MILLIS);
    this.store = new TileStore(dataFolder);
  }

  get hasDensePictures(): boolean {
    return this.address.includes('{r}');
  }

  close(): void {
    this.store.close();
  }

  /** An old picture if no new one can be had, and nothing if there is none. `network` is that of who looks at it. */
  async get(zoom: number, x: number, y: number, isDense: boolean, network: string): Promise<StoredTile | undefined> {
    const url = this.address
      .replace('{z}', String(zoom))
      .replace('{x}', String(x))
      .replace('{y}', String(y))
      .replace('{r}', isDense ? '@2x' : '');
    // The address may hold a key.
    const id = createHash('sha256').update(url).digest('base64url');
    const stored = this.store.get(id);
    if (isFresh(stored) || !this.mayFetch(network)) {
      return stored;
    }
    return (await this.engine.ask(url, () => this.fetch(url, id)).catch(() => undefined)) ?? stored;
  }

  private async fetch(url: string, id: string): Promise<StoredTile | undefined> {
    const stored = this.store.get(id);
    // Somebody else asked for it before.
    if (isFresh(stored)) {
      return stored;
    }
    const answer = await this.engine.fetch(url, stored?.etag ? { 'If-None-Match': stored.etag } : {});
    const { headers } = answer;
    const freshUntil = Date.now() + getLifetime(headers) * 1000;
    const picture = Buffer.from(await answer.arrayBuffer());
    const type = headers.get('content-type') ?? '';
    // Anything else, such as a page, could do harm under the address of this server.
    const isPicture = answer.ok && PICTURES.includes(type);
    const tile =
      answer.status === 304 && stored
        ? { ...stored, freshUntil }
        : isPicture
          ? { picture, type, etag: headers.get('etag'), freshUntil }
          : undefined;
    if (tile && !headers.get('cache-control')?.includes('no-store')) {
      this.store.put(id, tile);
    }
    return tile;
  }

  private mayFetch(network: string): boolean {
    const hour = Math.floor(Date.now() / HOUR_MILLIS);
    if (hour !== this.hour) {
      this.hour = hour;
      this.fetched.clear();
    }
    const count = (this.fetched.get(network) ?? 0) + 1;
    this.fetched.set(network, count);
    return count <= MAX_TILES_PER_HOUR;
  }
}

const isFresh = (tile?: StoredTile): boolean => tile !== undefined && tile.freshUntil > Date.now();

/** In seconds. */
function getLifetime(headers: Headers): number {
  const control = headers.get('cache-control') ?? '';
  const maxAge = /no-cache|no-store/.test(control) ? '0' : /\bmax-age=(\d+)/.exec(control)?.[1];
  if (maxAge) {
    return Number(maxAge) - Number(headers.get('age') ?? 0);
  }
  const expires = Date.parse(headers.get('expires') ?? '');
  return Number.isNaN(expires) ? LIFETIME_SECONDS : (expires - Date.now()) / 1000;
}
