import { t } from '../../localization/translations';
import type { OneTimeLoginError } from './oneTimeLogin';

/** Returns the texts of the alert for a login link that doesn't work. */
export function getOneTimeSignInLinkError({ id, message }: OneTimeLoginError): { title: string; message: string } {
  switch (id) {
    case 'InvalidLinkTokenError':
      return {
        title: t('login.one_time_sign_in.link_invalid_error.title'),
        message: t('login.one_time_sign_in.link_invalid_error.message'),
      };
    case 'LinkExpiredError':
      return {
        title: t('login.one_time_sign_in.link_expired_error.title'),
        message: t('login.one_time_sign_in.link_expired_error.message'),
      };
    default:
      return { title: t('login.login_error_title'), message };
  }
}

/** Returns the reason why the server didn't email a code. */
export const getKeyErrorText = ({ id, message }: OneTimeLoginError): string =>
  id === 'TooManyKeysError' ? t('login.one_time_sign_in.code_too_many_keys_error') : message;
