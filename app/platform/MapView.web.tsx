import { lazy, Suspense } from 'react';
import { MapAttribution } from './MapAttribution';
import { LAND_COLOR } from './mapTiles';
import type { MapViewProps } from './mapView.types';
import { StaticMap } from './StaticMap';

// Only who opens a map loads what moves it.
const LeafletMap = lazy(() => import('./LeafletMap'));

export const HAS_SATELLITE_PICTURES = false;

export const losesMovedMarkers = () => false;

export function MapView(props: MapViewProps) {
  return (
    <div style={{ position: 'absolute', inset: 0, overflow: 'hidden', background: LAND_COLOR }}>
      {props.isStatic ? (
        <StaticMap {...props} />
      ) : (
        <Suspense>
          <LeafletMap {...props} />
        </Suspense>
      )}
      {/* A picture in a list is pressed as a whole. */}
      <MapAttribution isPressable={!props.isStatic} bottom={props.insets?.bottom} />
    </div>
  );
}
