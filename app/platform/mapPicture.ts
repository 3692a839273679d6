import { getTileUrl, getZoomForArea, NO_INSETS, TILE_SIZE, toWorldPoint } from './mapTiles';
import type { MapArea, MapInsets, MapPoint, MapPosition } from './mapView.types';

interface Tile {
  url: string;
  left: number;
  top: number;
  width: number;
  height: number;
}

interface Frame {
  area: MapArea;
  insets?: MapInsets;
  width: number;
  height: number;
  /** Whether the screen has more than one pixel where the others have one. */
  isDense: boolean;
}

/** Where everything lies on a map that is drawn once, in pixels from its upper left corner. */
export function layOutMap({ area, insets = NO_INSETS, width, height, isDense }: Frame) {
  const [freeWidth, freeHeight] = [width - insets.left - insets.right, height - insets.top - insets.bottom];
  const zoom = getZoomForArea(area, freeWidth, freeHeight);
  const center = toWorldPoint(area, zoom);
  const left = Math.round(center.x - insets.left - freeWidth / 2);
  const top = Math.round(center.y - insets.top - freeHeight / 2);
  const place = (position: MapPosition): MapPoint => {
    const { x, y } = toWorldPoint(position, zoom);
    return { x: x - left, y: y - top };
  };
  return {
    tiles: listTiles(zoom, left, top, width, height, isDense),
    place,
    /** The corners of a line, as SVG writes them. */
    toPoints: (positions: readonly MapPosition[]) => toPoints(positions.map(place)),
  };
}

/** The tiles that cover the map, of the nearest whole zoom, and where each lies. */
function listTiles(zoom: number, left: number, top: number, width: number, height: number, isDense: boolean): Tile[] {
  const tileZoom = Math.round(zoom);
  const count = 2 ** tileZoom;
  const size = TILE_SIZE * 2 ** (zoom - tileZoom);
  const tiles: Tile[] = [];
  for (let x = Math.floor(left / size); x * size < left + width; x++) {
    for (let y = Math.max(0, Math.floor(top / size)); y < count && y * size < top + height; y++) {
      // Whole pixels, so that no gap shows between two tiles.
      const [start, end] = [Math.round(x * size) - left, Math.round((x + 1) * size) - left];
      const [upper, lower] = [Math.round(y * size) - top, Math.round((y + 1) * size) - top];
      // East of the 180th meridian the world begins anew.
      const url = getTileUrl(tileZoom, ((x % count) + count) % count, y, isDense);
      tiles.push({ url, left: start, top: upper, width: end - start, height: lower - upper });
    }
  }
  return tiles;
}

/** Leaves out points that lie on the pixel of the one before: a long drive has thousands of them. */
function toPoints(points: readonly MapPoint[]): string {
  const texts = points.map(({ x, y }) => `${Math.round(x)},${Math.round(y)}`);
  return texts.filter((text, i) => text !== texts[i - 1]).join(' ');
}
