import { Pin } from '../images/scenery';

/** Its tip is the middle of its lower edge. */
export const mapPin = { width: 40, height: 64, Shapes: () => <Pin x={20} y={64} /> };

/** On the way, and not at its end. */
export const waypointPin = { ...mapPin, Shapes: () => <Pin isWaypoint x={20} y={64} /> };
