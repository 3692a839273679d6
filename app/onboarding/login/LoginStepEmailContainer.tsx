import { useRef } from 'react';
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
  /** It keeps the text that it began with, or got here. */
  const field = useRef({ text: email, number: 0 });
  if (field.current.text !== email) {
    // Whoever asks for a new password may correct the address there, and come back here: to a new field.
    field.current = { text: email, number: field.current.number + 1 };
  }
  const { isLoading: _, recaptchaViews, goOnByEmail, ...signIn } = useFederatedSignIn();
  return (
    <LoginStepEmail
      key={field.current.number}
      {...signIn}
      email={email}
      checkConnection={useConnectionCheck()}
      setEmail={(text) => {
        field.current.text = text;
        dispatch(setEmail(text));
      }}
      nextStep={() => {
        goOnByEmail();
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
