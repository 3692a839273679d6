export const VEHICLE = 'vehicle';
export const ORGANISATION = 'organisation';

export function isVehicleOrWorkplace(value: unknown): value is typeof VEHICLE | typeof ORGANISATION {
  return value === VEHICLE || value === ORGANISATION;
}
