import { useLayoutEffect, useRef, useState } from 'react';
import { getTileUrl, getZoomForArea, NO_INSETS, TILE_SIZE, toWorldPoint } from './mapTiles';
import type { MapArea, MapInsets, MapLine, MapPosition, MapViewProps } from './mapView.types';

/** A map of pictures alone: a list may show many at once. */
export function StaticMap({ area, initialArea, insets, lines = [], markers = [] }: MapViewProps) {
  const frame = useRef<HTMLDivElement>(null);
  const [size, setSize] = useState({ width: 0, height: 0 });
  useLayoutEffect(() => {
    const observer = new ResizeObserver(([entry]) => {
      if (entry) {
        setSize({ width: entry.contentRect.width, height: entry.contentRect.height });
      }
    });
    if (frame.current) {
      observer.observe(frame.current);
    }
    return () => observer.disconnect();
  }, []);
  const shown = area ?? initialArea;
  return (
    <div ref={frame} style={{ position: 'absolute', inset: 0, overflow: 'hidden' }}>
      {shown && size.width > 0 && size.height > 0 && (
        <MapPicture area={shown} insets={insets} {...size} lines={lines} markers={markers} />
      )}
    </div>
  );
}

interface MapPictureProps extends Required<Pick<MapViewProps, 'lines' | 'markers'>> {
  area: MapArea;
  insets?: MapInsets;
  width: number;
  height: number;
}

function MapPicture({ area, insets = NO_INSETS, width, height, lines, markers }: MapPictureProps) {
  const [freeWidth, freeHeight] = [width - insets.left - insets.right, height - insets.top - insets.bottom];
  const zoom = getZoomForArea(area, freeWidth, freeHeight);
  const center = toWorldPoint(area, zoom);
  const left = Math.round(center.x - insets.left - freeWidth / 2);
  const top = Math.round(center.y - insets.top - freeHeight / 2);
  const place = (position: MapPosition) => {
    const { x, y } = toWorldPoint(position, zoom);
    return { x: x - left, y: y - top };
  };
  return (
    <>
      {listTiles(zoom, left, top, width, height).map(({ url, ...box }) => (
        <img
          key={url}
          src={url}
          alt=""
          draggable={false}
          loading="lazy"
          // Without a network the ground stays empty.
          onError={({ currentTarget }) => {
            currentTarget.style.visibility = 'hidden';
          }}
          style={{ position: 'absolute', ...box }}
        />
      ))}
      <svg width={width} height={height} style={{ position: 'absolute', left: 0, top: 0 }} aria-hidden>
        {lines.map((line) => (
          <polyline key={line.key} {...toStroke(line)} points={toPoints(line.points.map(place))} />
        ))}
      </svg>
      {markers.map((marker) => {
        const { x, y } = place(marker);
        const transform = `translate(${-100 * marker.anchor.x}%, ${-100 * marker.anchor.y}%)`;
        return (
          <div key={marker.key} style={{ position: 'absolute', left: x, top: y, transform }}>
            {marker.picture}
          </div>
        );
      })}
    </>
  );
}

/** The tiles that cover the map, of the nearest whole zoom, and where each lies. */
function listTiles(zoom: number, left: number, top: number, width: number, height: number) {
  const tileZoom = Math.round(zoom);
  const count = 2 ** tileZoom;
  const size = TILE_SIZE * 2 ** (zoom - tileZoom);
  const tiles: { url: string; left: number; top: number; width: number; height: number }[] = [];
  for (let x = Math.floor(left / size); x * size < left + width; x++) {
    for (let y = Math.max(0, Math.floor(top / size)); y < count && y * size < top + height; y++) {
      // Whole pixels, so that no gap shows between two tiles.
      const [start, end] = [Math.round(x * size) - left, Math.round((x + 1) * size) - left];
      const [upper, lower] = [Math.round(y * size) - top, Math.round((y + 1) * size) - top];
      // East of the 180th meridian the world begins anew.
      const url = getTileUrl(tileZoom, ((x % count) + count) % count, y, window.devicePixelRatio > 1);
      tiles.push({ url, left: start, top: upper, width: end - start, height: lower - upper });
    }
  }
  return tiles;
}

function toStroke({ color, width, dashes }: MapLine) {
  return {
    fill: 'none',
    stroke: color,
    strokeWidth: width,
    strokeLinejoin: 'round',
    strokeLinecap: 'round',
    strokeDasharray: dashes?.join(' '),
  } as const;
}

/** Leaves out points that lie on the pixel of the one before: a long drive has thousands of them. */
function toPoints(points: readonly { x: number; y: number }[]): string {
  const texts = points.map(({ x, y }) => `${Math.round(x)},${Math.round(y)}`);
  return texts.filter((text, i) => text !== texts[i - 1]).join(' ');
}
