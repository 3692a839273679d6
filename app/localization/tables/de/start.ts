import type { PartOf } from '../../translationTable';
import type * as en from '../en/start';

export const welcome = {} satisfies PartOf<typeof en.welcome>;

export const welcomeV2 = {} satisfies PartOf<typeof en.welcomeV2>;

export const serverErrors = {} satisfies PartOf<typeof en.serverErrors>;

export const recaptchaErrors = {} satisfies PartOf<typeof en.recaptchaErrors>;

export const tabs = {} satisfies PartOf<typeof en.tabs>;

export const syncing = {} satisfies PartOf<typeof en.syncing>;

export const updating = {} satisfies PartOf<typeof en.updating>;

export const menu = {} satisfies PartOf<typeof en.menu>;
