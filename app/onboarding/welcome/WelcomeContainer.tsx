import { navigateToLogin, navigateToSignup } from '../../controlFlow/signUpNavigation';
import { isNewWelcomeScreenEnabled } from '../../rollout/experiments';
import { useFederatedSignIn } from '../useFederatedSignIn';
import { Welcome } from './Welcome';

export function WelcomeContainer() {
  const { federationTypeInProgress: _, recaptchaViews, goOnByEmail, ...signIn } = useFederatedSignIn();
  return (
    <Welcome
      {...signIn}
      isNewLayout={isNewWelcomeScreenEnabled()}
      onSignupPress={() => {
        goOnByEmail();
        navigateToSignup(false);
      }}
      onLoginPress={() => {
        goOnByEmail();
        navigateToLogin();
      }}
    >
      {recaptchaViews}
    </Welcome>
  );
}
