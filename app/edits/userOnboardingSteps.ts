import { UserOnboardingStepDAO } from '../database/userDatabase';
import { getManualTripsNewestFirst } from '../domain/tripQueries';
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

const getStep = (key: UserOnboardingStepKey) =>
  UserOnboardingStepDAO().getAll().filtered('key == $0', key).sorted('priority')[0];

/** Whether the only trip that was entered by hand finishes its step now. */
export function wasFirstTripTaskCompleted(): boolean {
  const step = getStep(UserOnboardingStepKey.FIRST_TRIP);
  if (!step || step.finishedAt || getManualTripsNewestFirst()?.length !== 1) {
    return false;
  }
  UserOnboardingStepDAO().setValueAndChange(step, 'finishedAt', now());
  return true;
}

/** Not every account has every step. */
export function markStepKeyAsFinished(key: UserOnboardingStepKey): void {
  const step = getStep(key);
  if (step) {
    UserOnboardingStepDAO().setValueAndChange(step, 'finishedAt', now());
  }
}
