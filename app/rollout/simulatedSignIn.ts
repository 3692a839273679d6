import { processState } from '../platform/processState';
import { getSettings } from '../platform/settings';
import { GraphqlClient } from '../requests/graphqlClient';
import { getFeatureFlipperQuery } from './featureFlags';

/** Only a server that nobody else reaches knows made-up identities. The app then comes from this machine. */
const ADDRESS = /^http:\/\/(localhost|127\.|\[::1\])/;
/** Nobody looks at the launch screen for longer because of them. */
const LIMIT_MILLIS = 3000;

const memory = processState(() => ({ isOn: false, question: undefined as Promise<void> | undefined }));

/** Whether stand-ins for Google and Apple lead into an account. */
export const isSignInSimulated = () => memory.isOn;

/** Unlike other features, this one is for people who are not signed in: whoever leads to the welcome screen waits for it. */
export function initializeSimulatedSignIn(): Promise<void> {
  memory.question ??= ask();
  return memory.question;
}

async function ask(): Promise<void> {
  if (ADDRESS.test(getSettings().production.url)) {
    const { data } = await GraphqlClient.query<{ featureFlips?: { isEnabled?: boolean }[] }>('featureFlipperQuery', {
      query: getFeatureFlipperQuery(['simulated_sign_in']),
      context: { timeout: LIMIT_MILLIS },
      // Works also when the log can't be opened.
      fetchPolicy: 'no-cache',
    });
    memory.isOn = data?.featureFlips?.[0]?.isEnabled === true;
    if (!data) {
      // The server was away.
      memory.question = undefined;
    }
  }
}
