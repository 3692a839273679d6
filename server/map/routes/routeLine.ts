import type { Coordinate } from '../geography';

/** A route, or a part of one. */
export interface RouteLine {
  points: Coordinate[];
  metres: number;
  seconds: number;
  /** The roads or places that distinguish this route from the others. */
  summary: string;
}
