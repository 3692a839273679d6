/** A household may use these servers for free if it follows their rules. */
export const PUBLIC_TILES = 'https://tile.openstreetmap.org/{z}/{x}/{y}.png';
export const PUBLIC_ADDRESSES = 'https://photon.komoot.io';
export const PUBLIC_ROUTES = 'https://routing.openstreetmap.de/routed-car';
