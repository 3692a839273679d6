import { useDispatch } from 'react-redux';
import type { Dispatch } from '../../store/dispatch';
import { setFederationTypeInProgress } from '../../store/signupActions';
import { isNewWelcomeScreenEnabled } from '../../telemetry/experiments';
import { navigateToLogin, navigateToSignup } from '../signUpNavigation';
import { useFederatedSignIn } from '../useFederatedSignIn';
import { Welcome } from './Welcome';

export function WelcomeContainer() {
  const dispatch = useDispatch<Dispatch>();
  const { federationTypeInProgress, recaptchaViews, ...signIn } = useFederatedSignIn();
  const withoutProvider = (navigate: () => void) => () => {
    if (federationTypeInProgress) {
      dispatch(setFederationTypeInProgress());
    }
    navigate();
  };
  return (
    <Welcome
      {...signIn}
      isNewLayout={isNewWelcomeScreenEnabled()}
      onSignupPress={withoutProvider(() => navigateToSignup(false))}
      onLoginPress={withoutProvider(navigateToLogin)}
    >
      {recaptchaViews}
    </Welcome>
  );
}
