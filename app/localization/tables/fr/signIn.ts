import type { PartOf } from '../../translationTable';
import type * as en from '../en/signIn';

export const login = {} satisfies PartOf<typeof en.login>;

export const forgotPassword = {} satisfies PartOf<typeof en.forgotPassword>;

export const signup = {} satisfies PartOf<typeof en.signup>;
