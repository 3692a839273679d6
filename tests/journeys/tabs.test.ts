import { afterEach, expect, test } from 'vitest';
import { type Journey, startJourney } from './driver';

let journey: Journey;

afterEach(() => journey.end());

test('a person in the tabs pauses tracking, finds the way back from every screen, and logs out', async () => {
  journey = await startJourney();
  const { context, page } = journey;
  await context.grantPermissions(['geolocation', 'notifications']);
  await context.setGeolocation({ latitude: 57.7, longitude: 11.97 });
  await journey.open();
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click();
  const see = (text: string) => page.getByText(text, { exact: true }).waitFor();

  await press('Sign up with Google');
  const dialog = page.getByRole('dialog');
  await dialog.getByLabel('Email').fill('ann@example.com');
  await dialog.getByLabel('Name').fill('Ann');
  await dialog.getByLabel('Password').fill('a long secret');
  await press('Sign in');
  await press('Next');
  await see('Your first vehicle');
  await press('Skip');
  await see('Mileage rates');
  await press('Skip');
  await press('Continue');
  await press('Allow');
  await see('You did it!');
  await press('Done');
  await press('Skip');

  await see("You're ready to drive");
  const autoTracking = page.getByRole('switch');
  await autoTracking.click();
  await press('Yes, resume automatically');
  await see('Auto-tracking is paused');
  await page.reload();
  await see('Auto-tracking is paused');
  await autoTracking.click();
  await see("You're ready to drive");

  await press('Configure');
  await see('Tracking method');
  await page.goBack();
  await page.getByRole('tab', { name: 'Settings' }).click();
  await page.getByText('Tracking health').click();
  await see('Everything is up and running');
  await page.goBack();
  await press('Log out');
  await press('OK');
  await page.getByRole('button', { name: 'Sign up with Google' }).waitFor();
  expect(journey.errors).toEqual([]);
});
