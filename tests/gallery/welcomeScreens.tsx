import type { ComponentProps } from 'react';
import { SignupStepEmail } from '../../app/onboarding/signup/SignupStepEmail';
import { SignupStepName } from '../../app/onboarding/signup/SignupStepName';
import { SignupSheet } from '../../app/onboarding/welcome/SignupSheet';
import { Welcome } from '../../app/onboarding/welcome/Welcome';

const ignore = () => {};

const welcome: ComponentProps<typeof Welcome> = {
  isNewLayout: false,
  isLoading: false,
  signupInProgress: false,
  onGooglePress: ignore,
  onApplePress: ignore,
  onSignupPress: ignore,
  onLoginPress: ignore,
};

const name: ComponentProps<typeof SignupStepName> = {
  name: 'Anna',
  isFocused: true,
  signupInProgress: false,
  showTermsAndPrivacy: false,
  setName: ignore,
  goBack: ignore,
  nextStep: ignore,
};

const email: ComponentProps<typeof SignupStepEmail> = {
  email: 'anna@example.org',
  status: 'available',
  isFocused: true,
  isLoading: false,
  setEmail: ignore,
  goBack: ignore,
  signUp: ignore,
  logIn: ignore,
};

export const welcomeScreens = {
  welcome: <Welcome {...welcome} />,
  'welcome-email': <Welcome {...welcome} onGooglePress={undefined} onApplePress={undefined} />,
  'welcome-busy': <Welcome {...welcome} isLoading signupInProgress />,
  'welcome-new': <Welcome {...welcome} isNewLayout />,
  'welcome-sheet': <SignupSheet {...welcome} isOpen onClose={ignore} />,
  'signup-name': <SignupStepName {...name} />,
  'signup-name-apple': <SignupStepName {...name} name="" showTermsAndPrivacy />,
  'signup-email': <SignupStepEmail {...email} />,
  'signup-email-empty': <SignupStepEmail {...email} email="" status="invalid" />,
  'signup-email-taken': <SignupStepEmail {...email} status="taken" />,
  'signup-email-busy': <SignupStepEmail {...email} isLoading />,
};
