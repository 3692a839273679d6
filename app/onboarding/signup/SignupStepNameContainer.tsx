import { useIsFocused } from '@react-navigation/native';
import { useDispatch, useSelector } from 'react-redux';
import { leaveBreadcrumb } from '../../foundation/logUtil';
import { navigate, navigateBack } from '../../navigation/navigation';
import { RouteNames } from '../../navigation/routeNames';
import type { FederatedAuthResult } from '../../platform/federatedSignIn.types';
import { federatedSignup, signupClearErrors } from '../../store/authActions';
import type { Dispatch } from '../../store/dispatch';
import type { StoreState } from '../../store/rootReducer';
import { setName, setTermsOfServiceAccepted } from '../../store/signupActions';
import { logButtonPressedEvent } from '../../telemetry/analytics';
import { getServerErrorText } from '../../ui/accountTexts';
import { useRunOnce } from '../../ui/useRunOnce';
import { useLoginInstead } from '../useLoginInstead';
import { useSignupErrorAlert } from '../useSignupErrorAlert';
import { SignupStepName } from './SignupStepName';

/** Set if the user signs up with Google or Apple. This screen then asks for the name and completes the sign-up. */
interface SignupStepNameParams {
  federatedAuthResult?: FederatedAuthResult;
  recaptchaToken?: string;
  recaptchaType?: string;
}

export function SignupStepNameContainer({ route }: { route: { params?: SignupStepNameParams } }) {
  const dispatch = useDispatch<Dispatch>();
  const auth = useSelector((state: StoreState) => state.auth);
  const { name, federationTypeInProgress } = useSelector((state: StoreState) => state.signup);
  const { federatedAuthResult, recaptchaToken, recaptchaType } = route.params ?? {};

  useRunOnce(() => leaveBreadcrumb('signupStepName mount'));
  const { validationError, federatedSignInError, federatedSignUpError } = auth;
  const wasTokenRefused = auth.recaptchaError || auth.recaptchaTimeoutOrDuplicateError;
  const signupError = auth.signupError ?? (wasTokenRefused ? getServerErrorText() : undefined);
  useSignupErrorAlert(
    { signupError, validationError, federatedSignInError, federatedSignUpError, federationTypeInProgress },
    () => dispatch(signupClearErrors()),
    useLoginInstead(federatedAuthResult?.email),
  );

  const nextStep = () => {
    if (federatedAuthResult) {
      dispatch(setTermsOfServiceAccepted(true));
      dispatch(federatedSignup(federatedAuthResult, name, recaptchaToken, recaptchaType));
    } else {
      navigate(RouteNames.UserSignUpStepEmail);
    }
    logButtonPressedEvent('next_step', 'signup_step_name');
  };
  return (
    <SignupStepName
      name={name}
      isFocused={useIsFocused()}
      signupInProgress={auth.signupInProgress}
      showTermsAndPrivacy={federatedAuthResult !== undefined}
      setName={(text) => dispatch(setName(text))}
      goBack={navigateBack}
      nextStep={nextStep}
    />
  );
}
