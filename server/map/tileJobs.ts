import { serveJobs } from '../threads/threadJobs';
import { type TileAddress, TilePainter } from './tiles/tilePainter';

let painter: Promise<TilePainter> | undefined;

const jobs = {
  async drawTile(address: TileAddress): Promise<Uint8Array> {
    painter ??= TilePainter.load();
    return (await painter).paint(address);
  },
};

export type TileJobs = typeof jobs;

serveJobs(jobs);
