import type { LatLng } from './coordinates';

// The text format that most maps use for lines: five decimals, latitude first. The server also uses it for routes.

const PRECISION = 1e5;

export function getEncodedFromPolyline(points: readonly LatLng[]): string {
  let text = '';
  let latitude = 0;
  let longitude = 0;
  for (const point of points) {
    const nextLatitude = Math.round(point.latitude * PRECISION);
    const nextLongitude = Math.round(point.longitude * PRECISION);
    text += encodeStep(nextLatitude - latitude) + encodeStep(nextLongitude - longitude);
    latitude = nextLatitude;
    longitude = nextLongitude;
  }
  return text;
}

/**
 * Each character holds five bits, the lowest first, and a sixth bit that means that more characters follow. The lowest
 * bit of the number is its sign.
 */
function encodeStep(step: number): string {
  let rest = step < 0 ? ~(step << 1) : step << 1;
  let text = '';
  while (rest >= 0x20) {
    text += String.fromCharCode((0x20 | (rest & 0x1f)) + 63);
    rest >>= 5;
  }
  return text + String.fromCharCode(rest + 63);
}

/** If the text is cut off, returns the points before that. */
export function getPolylineFromEncoded(encoded: string): LatLng[] {
  const line: LatLng[] = [];
  const current = [0, 0];
  let axis = 0;
  let bits = 0;
  let shift = 0;
  for (let index = 0; index < encoded.length; index++) {
    const value = encoded.charCodeAt(index) - 63;
    bits |= (value & 0x1f) << shift;
    shift += 5;
    if (value < 0x20) {
      current[axis] = (current[axis] as number) + (bits & 1 ? ~(bits >> 1) : bits >> 1);
      if (axis === 1) {
        line.push({ latitude: (current[0] as number) / PRECISION, longitude: (current[1] as number) / PRECISION });
      }
      axis = 1 - axis;
      bits = 0;
      shift = 0;
    }
  }
  return line;
}
