import type { PartOf } from '../../translationTable';
import type * as en from '../en/tracking';

export const devices = {} satisfies PartOf<typeof en.devices>;

export const autoTracking = {} satisfies PartOf<typeof en.autoTracking>;

export const motion = {} satisfies PartOf<typeof en.motion>;

export const autoTrackingPause = {} satisfies PartOf<typeof en.autoTrackingPause>;

export const quickActions = {} satisfies PartOf<typeof en.quickActions>;

export const trackingHealth = {} satisfies PartOf<typeof en.trackingHealth>;
