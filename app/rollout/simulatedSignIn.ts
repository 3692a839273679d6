import { processState } from '../platform/processState';
import { getSettings } from '../platform/settings';
import { askForFeature } from './featureFlags';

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
    const isOn = await askForFeature('simulated_sign_in', LIMIT_MILLIS);
    memory.isOn = isOn === true;
    if (isOn === undefined) {
      // The server was away.
      memory.question = undefined;
    }
  }
}
