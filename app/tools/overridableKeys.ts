import { RemoteConfigKeys } from '../rollout/remoteConfigKeys';

/** What a tester may set on one phone. */
export const OVERRIDABLE_KEYS: readonly string[] = [RemoteConfigKeys.INACCURACY_FEEDBACK_SNACKBAR_PERCENT];
