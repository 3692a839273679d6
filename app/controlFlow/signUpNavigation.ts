import { navigate, navigateReplace } from '../navigation/navigation';
import { RouteNames } from '../navigation/routeNames';
import { clearSignup } from '../store/signupActions';
import { StoreEvents } from '../store/storeEvents';

/** Begins a sign-up with an empty form, above the screen that is shown or in its place. */
export function navigateToSignup(replace: boolean): void {
  StoreEvents.onDispatchAction(clearSignup());
  if (replace) {
    navigateReplace({ routeName: RouteNames.UserSignUpStepName, params: { shouldDisableAnimation: true } });
  } else {
    navigate(RouteNames.UserSignUpStepName);
  }
}

export const navigateToLogin = (): void => navigate(RouteNames.UserLoginStepEmail);
