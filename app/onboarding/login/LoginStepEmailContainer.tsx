import { useState } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { navigate, navigateBack } from '../../navigation/navigation';
import { RouteNames } from '../../navigation/routeNames';
import type { Dispatch } from '../../store/dispatch';
import { clearLogin, setEmail } from '../../store/loginActions';
import type { StoreState } from '../../store/rootReducer';
import { logButtonPressedEvent } from '../../telemetry/analytics';
import { useFederatedSignIn } from '../useFederatedSignIn';
import { LoginStepEmail } from './LoginStepEmail';
import { useConnectionCheck } from './useConnectionCheck';

export function LoginStepEmailContainer() {
  const dispatch = useDispatch<Dispatch>();
  const email = useSelector(({ login }: StoreState) => login.email);
  const [typedEmail, setTypedEmail] = useState(email);
  const { isLoading: _, recaptchaViews, goOnByEmail, ...signIn } = useFederatedSignIn();
  return (
    <LoginStepEmail
      // Whoever asks for a new password may correct the address there, and come back here.
      key={email === typedEmail ? '' : email}
      {...signIn}
      email={email}
      checkConnection={useConnectionCheck()}
      nextStep={(text) => {
        goOnByEmail();
        setTypedEmail(text);
        dispatch(setEmail(text));
        navigate(RouteNames.UserLoginStepPassword);
      }}
      goBack={() => {
        dispatch(clearLogin());
        navigateBack();
      }}
      logNextPress={() => logButtonPressedEvent('login', 'login')}
      gotoServerPicker={() => navigate(RouteNames.ServerPicker)}
    >
      {recaptchaViews}
    </LoginStepEmail>
  );
}
