// @vitest-environment jsdom
import { expect, test } from 'vitest';
import { backButton } from './backButton';
import { links } from './links';

test('no press leads back to the link that opened the app, which may sign somebody in', async () => {
  history.replaceState(null, '', '/sign-in?token=secret');
  backButton().addListener(() => true);
  expect(await links().getInitialUrl()).toContain('secret');
  const isPressed = new Promise((resolve) => addEventListener('popstate', resolve));
  history.back();
  await isPressed;
  expect(location.href).not.toContain('secret');
});
