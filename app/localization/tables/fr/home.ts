import type { PartOf } from '../../translationTable';
import type * as en from '../en/home';

export const homeCards = {} satisfies PartOf<typeof en.homeCards>;

export const userOnboardingSteps = {} satisfies PartOf<typeof en.userOnboardingSteps>;

export const share = {} satisfies PartOf<typeof en.share>;

export const feedback = {} satisfies PartOf<typeof en.feedback>;

export const staticImageText = {} satisfies PartOf<typeof en.staticImageText>;
