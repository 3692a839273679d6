import { useIsFocused } from '@react-navigation/native';
import { useEffect, useRef } from 'react';
import { t } from '../localization/translations';
import { alerts } from '../platform/alerts';
import type { FederatedAuthResult } from '../platform/federatedSignIn.types';
import { showSignupErrorAlert } from '../ui/alerts';
import { showAppleSignInErrorAlert, showGoogleSignInErrorAlert } from './federatedSignIn';

interface SignupErrors {
  signupError?: string;
  validationError?: string;
  /** Set if the server failed during a sign-in with Google or Apple. */
  loginError?: string;
  federationTypeInProgress?: FederatedAuthResult['federationType'];
  federatedSignInError?: string;
  federatedSignUpError?: string;
}

/**
 * Shows each error once, on the screen that is in front when it arrives. If the server refused the input, the user may
 * already have an account, so the alert also offers `logIn`.
 */
export function useSignupErrorAlert(errors: SignupErrors, onErrorShown?: () => void, logIn?: () => void): void {
  const {
    signupError,
    validationError,
    loginError,
    federationTypeInProgress,
    federatedSignInError,
    federatedSignUpError,
  } = errors;
  const latest = useRef({ isFocused: false, onErrorShown, logIn, federationTypeInProgress });
  latest.current = { isFocused: useIsFocused(), onErrorShown, logIn, federationTypeInProgress };

  useEffect(() => {
    const { isFocused, federationTypeInProgress: type, logIn: onPress } = latest.current;
    if (!isFocused) {
      return;
    }
    if (signupError || validationError) {
      const buttons = [{ text: t('buttons.ok') }, { text: t('login.sign_in'), onPress }];
      showSignupErrorAlert(signupError || validationError || '', !signupError && onPress ? buttons : undefined);
    } else if (type && (federatedSignInError || federatedSignUpError)) {
      (type === 'apple' ? showAppleSignInErrorAlert : showGoogleSignInErrorAlert)();
    } else if (type && loginError) {
      alerts().show(t('login.login_error_title'), loginError);
    }
    if (signupError || validationError || federatedSignUpError) {
      latest.current.onErrorShown?.();
    }
  }, [signupError, validationError, loginError, federatedSignInError, federatedSignUpError]);
}
