import type { ReactElement, Ref } from 'react';

/** In degrees. */
export interface MapPosition {
  latitude: number;
  longitude: number;
}

/** The centre, and how much of the world lies around it. */
export interface MapArea extends MapPosition {
  latitudeDelta: number;
  longitudeDelta: number;
}

/** In the map's own pixels, from its top left corner. */
export interface MapPoint {
  x: number;
  y: number;
}

export interface MapLine {
  key: string;
  points: readonly MapPosition[];
  color: string;
  width: number;
  /** The lengths of dashes and gaps in turns. */
  dashes?: readonly number[];
  onPress?(): void;
}

export interface MapMarker extends MapPosition {
  key: string;
  picture: ReactElement;
  /** Which point of the picture stands on the position, as shares of its width and height. */
  anchor: MapPoint;
  /** What a screen reader says. */
  label?: string;
  /** Markers with a higher number lie above others. */
  level?: number;
  onPress?(): void;
}

export interface MapCircle extends MapPosition {
  key: string;
  /** In metres. */
  radius: number;
  color: string;
  fillColor: string;
}

export interface MapInsets {
  top: number;
  right: number;
  bottom: number;
  left: number;
}

/** A map that fills the view around it. Of lines and markers, the last ones lie on top. */
export interface MapViewProps {
  /** What a browser's screen reader calls a map that people move. */
  label: string;
  /** Where the map begins; afterwards it belongs to the person. */
  initialArea?: MapArea;
  /** What the map shows; it follows each change. */
  area?: MapArea;
  /** A picture that nobody moves, quick enough for the cards of a list. */
  isStatic?: boolean;
  /** Off while a finger drags something on the map. */
  isScrollable?: boolean;
  isRotatable?: boolean;
  hasCompass?: boolean;
  hasSatellitePictures?: boolean;
  maxZoom?: number;
  /** What other things cover at the map's edges. */
  insets?: MapInsets;
  lines?: readonly MapLine[];
  markers?: readonly MapMarker[];
  circles?: readonly MapCircle[];
  /** Not called for presses on markers and lines. */
  onPress?(position: MapPosition): void;
  onTouch?(phase: 'start' | 'move' | 'end', point: MapPoint): void;
  /** While the map moves. */
  onAreaChange?(area: MapArea): void;
  /** When it has come to rest. */
  onRest?(area: MapArea): void;
  ref?: Ref<MapViewHandle>;
}

export interface MapViewHandle {
  /** Keeps the zoom when `target` is only a position. Comes no closer to an area than the map has something to show. */
  moveTo(target: MapPosition | MapArea, durationMillis?: number): void;
  /** To what a person asked for, however close that is. */
  zoomTo(area: MapArea): void;
  /** Nothing before the map is there, as the next. */
  getPoint(position: MapPosition): Promise<MapPoint | undefined>;
  getPosition(point: MapPoint): Promise<MapPosition | undefined>;
}
