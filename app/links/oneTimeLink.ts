import { getUser } from '../database/user';
import { t } from '../localization/translations';
import { getJoiningProgress } from '../navigation/joiningProgress';
import { isCurrentRoute, resetRoot } from '../navigation/navigation';
import { RouteNames } from '../navigation/routeNames';
import { UrlHelper } from '../navigation/urlHelper';
import { alerts } from '../platform/alerts';
import { links } from '../platform/links';

/** Whether a link is one that an e-mail holds to sign somebody in. */
export const isSubmitLinkTokenPath = (path: string): boolean =>
  UrlHelper.cleanDeeplinkFromPath(path).startsWith('users/one_time_sign_in_submit_link_token');

/**
 * What the link holds signs somebody in, so it is neither stored nor told to anybody. Whoever is signed in stays so, and
 * stays where they are. Anybody can send a link into an account of their own, where they would see the drives of whoever
 * follows it: so only those who have just typed the address here are not asked.
 */
export function handleOneTimeLoginLinkUrl(url: string): void {
  const credentials = getCredentials(url);
  if (!credentials || isSignedIn()) {
    return;
  }
  const { email, token } = credentials;
  // Somebody may have logged in while the question stood there.
  const follow = () => isSignedIn() || navigateToOneTimeKeyStep(email, token);
  if (getJoiningProgress()?.loginEmail.toLowerCase() === email.toLowerCase()) {
    follow();
    return;
  }
  alerts().show(t('login.link_question.title', { email }), t('login.link_question.text'), [
    { text: t('buttons.cancel'), style: 'cancel' },
    { text: t('login.sign_in'), onPress: follow },
  ]);
}

/** Also while the log is still on its way. */
const isSignedIn = () => getUser() !== undefined || isCurrentRoute(RouteNames.UserSyncing);

export const isOneTimeLoginLink = (url: string): boolean => getCredentials(url) !== undefined;

/** The link was there before the screens were. */
export async function followInitialOneTimeLink(): Promise<void> {
  const url = await links().getInitialUrl();
  if (url) {
    handleOneTimeLoginLinkUrl(url);
  }
}

function getCredentials(url: string): { email: string; token: string } | undefined {
  const path = UrlHelper.getPath(url);
  const email = UrlHelper.getQueryParameterFromURL(path, 'user[email]');
  const token = UrlHelper.getQueryParameterFromURL(path, 'token');
  return isSubmitLinkTokenPath(path) && email && token ? { email, token } : undefined;
}

/** The way back leads through the steps of a sign-in. */
export function navigateToOneTimeKeyStep(email: string, token?: string): void {
  resetRoot([
    { name: RouteNames.UserWelcome },
    { name: RouteNames.UserLoginStepEmail },
    { name: RouteNames.UserLoginStepPassword },
    { name: RouteNames.UserLoginStepOneTimeKey, params: { email, token } },
  ]);
}
