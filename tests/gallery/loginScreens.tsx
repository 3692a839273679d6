import type { ComponentProps } from 'react';
import { ForgotPassword } from '../../app/onboarding/login/ForgotPassword';
import { LoginStepEmail } from '../../app/onboarding/login/LoginStepEmail';
import { LoginStepOneTimeKey } from '../../app/onboarding/login/LoginStepOneTimeKey';
import { LoginStepPassword } from '../../app/onboarding/login/LoginStepPassword';
import { ServerPicker } from '../../app/onboarding/login/ServerPicker';
import { InitialSyncing } from '../../app/onboarding/sync/InitialSyncing';

const ignore = () => {};

const email: ComponentProps<typeof LoginStepEmail> = {
  email: 'anna@example.org',
  signupInProgress: false,
  checkConnection: () => true,
  setEmail: ignore,
  nextStep: ignore,
  goBack: ignore,
  logNextPress: ignore,
  gotoServerPicker: ignore,
};

const code: ComponentProps<typeof LoginStepOneTimeKey> = {
  email: 'anna@example.org',
  isBusy: false,
  canRequestNewCode: false,
  isCodeRequested: false,
  newCodeCount: 0,
  onCodeChange: ignore,
  requestNewCode: ignore,
  openMailApp: ignore,
  goBack: ignore,
};

const password: ComponentProps<typeof LoginStepPassword> = {
  email: 'anna@example.org',
  isLoggingIn: false,
  isCodeRequested: false,
  login: () => false,
  requestCode: ignore,
  gotoForgotPassword: ignore,
  goBack: ignore,
};

export const loginScreens = {
  'login-email': <LoginStepEmail {...email} onGooglePress={ignore} onApplePress={ignore} />,
  'login-email-only': <LoginStepEmail {...email} />,
  'login-password': <LoginStepPassword {...password} />,
  'login-password-busy': <LoginStepPassword {...password} isLoggingIn isCodeRequested />,
  'login-code': <LoginStepOneTimeKey {...code} />,
  'login-code-refused': <LoginStepOneTimeKey {...code} errorText="The code is incorrect" canRequestNewCode />,
  'login-code-no-emails': <LoginStepOneTimeKey {...code} isServerWithoutEmail />,
  'login-code-busy': <LoginStepOneTimeKey {...code} isBusy />,
  'forgot-password': (
    <ForgotPassword initialEmail="anna@example.org" isFetching={false} reset={ignore} goBack={ignore} />
  ),
  'server-picker': <ServerPicker setActiveServerIndex={ignore} goBack={ignore} />,
};

const sync: ComponentProps<typeof InitialSyncing> = {
  status: 'loading',
  progress: 0.4,
  isFinishing: false,
  finish: ignore,
  restart: ignore,
  contactSupport: ignore,
};

export const syncScreens = {
  sync: <InitialSyncing {...sync} />,
  'sync-done': <InitialSyncing {...sync} status="done" />,
  'sync-failed': <InitialSyncing {...sync} status="sync_error" />,
};
