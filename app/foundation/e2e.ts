/** Whether this build is one for end-to-end tests, on which the tracking scenarios run; never true of a release. */
export function isE2E(): boolean {
  return process.env.EXPO_PUBLIC_JORVELA_END_TO_END_TEST === '1';
}
