import type { PartOf } from '../../translationTable';
import type * as en from '../en/records';

export const vehicles = {} satisfies PartOf<typeof en.vehicles>;

export const organisations = {} satisfies PartOf<typeof en.organisations>;

export const odometerReading = {} satisfies PartOf<typeof en.odometerReading>;

export const tripTypes = {} satisfies PartOf<typeof en.tripTypes>;

export const vehicleTypes = {} satisfies PartOf<typeof en.vehicleTypes>;

export const models = {} satisfies PartOf<typeof en.models>;

export const attributes = {} satisfies PartOf<typeof en.attributes>;

export const recordActions = {} satisfies PartOf<typeof en.recordActions>;
