import type { PartOf } from '../../translationTable';
import type * as en from '../en/reports';

export const reports = {} satisfies PartOf<typeof en.reports>;

export const tripsSummary = {} satisfies PartOf<typeof en.tripsSummary>;

export const calendar = {} satisfies PartOf<typeof en.calendar>;

export const splitMap = {} satisfies PartOf<typeof en.splitMap>;

export const tags = {} satisfies PartOf<typeof en.tags>;
