import type { Page } from 'playwright-core';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type Journey, startJourney } from './driver';
import {
  ANN,
  enterApp,
  enterEmail,
  isIPhone,
  press,
  receiveMails,
  signInByCode,
  signUpWithGoogle,
  write,
} from './steps';

let journey: Journey;
let mails: string[];

async function openLink(page: Page): Promise<void> {
  const path = `users/one_time_sign_in_submit_link_token?user[email]=${ANN}&token=another`;
  await page.goto(new URL(path, page.url()).href);
  await press(page, isIPhone ? 'In this browser' : 'Log in');
}

beforeEach(async () => {
  mails = receiveMails();
  journey = await startJourney();
  await journey.open();
});

afterEach(async () => {
  vi.restoreAllMocks();
  await journey.end();
});

test('who came from Google signs in by a code on the next phone, and finds the log there', async () => {
  const { page } = journey;
  await press(page, 'Sign up with Google');
  await page.getByRole('dialog').waitFor();
  await page.goBack();
  await signUpWithGoogle(page);

  const nextPhone = await journey.context.browser()?.newContext();
  const nextPage = await nextPhone?.newPage();
  if (!nextPage) {
    throw new Error('There is no browser for another phone');
  }
  await nextPage.goto(page.url());
  await signInByCode(nextPage, mails);
  await enterApp(nextPage);
  await nextPage.getByText('Enable auto-tracking').waitFor();

  // Whose link it is does not matter: the person stays signed in, and in the middle of the setup.
  await openLink(nextPage);
  await nextPage.getByText('Enable auto-tracking').waitFor();
  expect(await nextPage.getByText('Invalid link').count()).toBe(0);
  await nextPhone?.close();
  expect(journey.errors).toEqual([]);
});

test('a person learns whether the password or the server is at fault, and goes on', async () => {
  const { page, faults } = journey;
  await press(page, 'Log in');
  // Where testers choose a server; here both are the same.
  const headline = page.getByRole('heading', { name: 'Log in' });
  await headline.click({ clickCount: 7 });
  await page.getByRole('button', { name: /^http/ }).last().click();
  await headline.waitFor();
  await page.goBack();
  await enterEmail(page);
  const password = page.getByTestId('login-password_textfield-testID');
  await write(password, 'a guess');
  faults.push({ path: '/api/v2/user/login', status: 503 });
  await password.press('Enter');
  await page.getByText('our servers are down for maintenance').waitFor();
  await press(page, 'OK');
  faults.pop();
  await page.getByTestId('login-button-testID').click();
  await page.getByText('we could not log you in with the email and password').waitFor();
  await page.getByRole('alertdialog').getByText('I forgot my password').click();
  await page.getByText('Forgot your password?').waitFor();
  await page.reload();
  await page.getByText('Forgot your password?').waitFor();

  await openLink(page);
  await page.getByText('The login link you used is invalid.').waitFor();
  expect(journey.errors).toEqual([]);
});
