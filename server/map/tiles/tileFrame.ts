import type { SKRSContext2D } from '@napi-rs/canvas';

/** What the layers of a map tile draw into. */
export interface TileFrame {
  context: SKRSContext2D;
  zoom: number;
  x: number;
  y: number;
}

/** The side of a tile, in the units in which its layers draw. */
export const TILE_SIZE = 256;
