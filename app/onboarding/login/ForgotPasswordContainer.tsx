import { useEffect, useRef } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { t } from '../../localization/translations';
import { alerts } from '../../platform/alerts';
import { sendForgotPassword } from '../../store/authActions';
import type { Dispatch } from '../../store/dispatch';
import type { StoreState } from '../../store/rootReducer';
import { logButtonPressedEvent } from '../../telemetry/analytics';
import { getLoginResetText, getLoginResetTitle } from '../../ui/accountTexts';
import { ForgotPassword } from './ForgotPassword';
import { useConnectionCheck } from './useConnectionCheck';
import { showLoginErrorAlert } from './useLoginErrorAlert';

export function ForgotPasswordContainer({ navigation: { goBack } }: { navigation: { goBack(): void } }) {
  const dispatch = useDispatch<Dispatch>();
  const initialEmail = useSelector(({ login }: StoreState) => login.email);
  const { isFetching, passwordResetSuccess, loginError } = useSelector(({ auth }: StoreState) => auth);
  const checkConnection = useConnectionCheck('forgot_password');
  /** As it was typed, while its answer is awaited. */
  const sentEmail = useRef<string>(undefined);

  useEffect(() => {
    const email = sentEmail.current;
    if (isFetching || email === undefined) {
      return;
    }
    sentEmail.current = undefined;
    if (loginError) {
      showLoginErrorAlert(loginError);
      return;
    }
    const result = passwordResetSuccess ? 'done' : 'error';
    alerts().show(getLoginResetTitle(result) ?? '', getLoginResetText(result, email), [
      passwordResetSuccess ? { text: t('buttons.ok'), onPress: goBack } : { text: t('buttons.try_again') },
    ]);
  }, [isFetching, passwordResetSuccess, loginError, goBack]);

  const reset = (text: string) => {
    const email = text.replaceAll(' ', '');
    if (!email) {
      alerts().show(t('signup.alert_missing_info_title'), t('signup.alert_missing_info_text'));
    } else if (checkConnection()) {
      sentEmail.current = text;
      dispatch(sendForgotPassword(email));
    }
    logButtonPressedEvent('reset', 'forgot_password');
  };
  return <ForgotPassword initialEmail={initialEmail} isFetching={isFetching} reset={reset} goBack={goBack} />;
}
