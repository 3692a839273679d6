import { installAttribution } from '../platform/installAttribution';
import { getSettings } from '../platform/settings';
import { getAdjustAttributionEnabled } from './remoteConfig';

/** Tells the advertising service of installations and sign-ups, while the remote configuration allows it. */
export const InstallAttribution = { init, trackSignupEvent, onUnmount };

/** Called after each login. */
function init(): void {
  const { installAttributionToken } = getSettings();
  if (isOn() && installAttributionToken) {
    installAttribution().create(installAttributionToken);
  }
}

function trackSignupEvent(): void {
  const { signupEventToken } = getSettings();
  if (isOn() && signupEventToken) {
    installAttribution().trackEvent(signupEventToken);
  }
}

/** The root component goes away. */
function onUnmount(): void {
  if (isOn()) {
    installAttribution().unmount();
  }
}

const isOn = () => getAdjustAttributionEnabled() && getSettings().installAttributionToken !== '';
