import { isE2E } from '../foundation/e2e';
import { navigate } from './navigation';
import { RouteNames } from './routeNames';
import { UrlHelper } from './urlHelper';

// How a build for end-to-end tests is led to the tracking scenarios. In every other build nothing leads there.

export function showIntegrationTestScreen(): void {
  if (isE2E()) {
    navigate(RouteNames.IntegrationTestScreen);
  }
}

/** Whether the link was for the tests, and has been followed. */
export function handleDetoxLink(url: string): boolean {
  const isForTests = isE2E() && UrlHelper.getRouteFromCustomSchemeDeepLink(url) === 'integration-test';
  if (isForTests) {
    showIntegrationTestScreen();
  }
  return isForTests;
}
