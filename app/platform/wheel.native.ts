import type { FollowWheel } from './wheel.types';

/** There the app fills the window. */
export const followWheel: FollowWheel = () => () => {};
