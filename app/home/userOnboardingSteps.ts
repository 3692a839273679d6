import { UserOnboardingStepDAO } from '../database/userDatabase';
import { now } from '../foundation/clock';

/** The checklist of a new account, in the words of the server. Steps with other keys are not shown. */
export const UserOnboardingStepKey = {
  SETUP_REIMBURSEMENT: 'setup_reimbursement',
  SETUP_MOTION_PERMISSION: 'setup_motion_permission',
  SETUP_NOTIFICATION_PERMISSION: 'setup_notification_permission',
  FIRST_TRIP: 'first_trip',
  FIRST_LOCATION: 'first_location',
  SETUP_VEHICLE: 'setup_vehicle',
} as const;
export type UserOnboardingStepKey = (typeof UserOnboardingStepKey)[keyof typeof UserOnboardingStepKey];

/** Not every account has every step. */
export function markStepKeyAsFinished(key: UserOnboardingStepKey): void {
  const step = UserOnboardingStepDAO().getAll().filtered('key == $0', key).sorted('priority')[0];
  if (step) {
    UserOnboardingStepDAO().setValueAndChange(step, 'finishedAt', now());
  }
}
