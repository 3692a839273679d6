import { getUser } from '../database/user';
import { isCurrentRoute, resetRoot } from '../navigation/navigation';
import { RouteNames } from '../navigation/routeNames';
import { UrlHelper } from '../navigation/urlHelper';
import { links } from '../platform/links';

/** Whether a link is one that an e-mail holds to sign somebody in. */
export const isSubmitLinkTokenPath = (path: string): boolean =>
  UrlHelper.cleanDeeplinkFromPath(path).startsWith('users/one_time_sign_in_submit_link_token');

/**
 * What the link holds signs somebody in, so it is neither stored nor told to anybody. Whoever is signed in stays so, and
 * stays where they are.
 */
export function handleOneTimeLoginLinkUrl(url: string): void {
  const credentials = getCredentials(url);
  if (credentials && !getUser()) {
    navigateToOneTimeKeyStep(credentials.email, credentials.token);
  }
}

export const isOneTimeLoginLink = (url: string): boolean => getCredentials(url) !== undefined;

/** In case the link was there before the screens were. */
export async function openOneTimeStepFromLaunch(): Promise<void> {
  const url = await links().getInitialUrl();
  if (url && isCurrentRoute(RouteNames.Launch)) {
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
