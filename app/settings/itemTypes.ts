export const VEHICLE = 'vehicle';
export const ORGANISATION = 'organisation';
