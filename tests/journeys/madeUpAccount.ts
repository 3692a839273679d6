import type { Page } from 'playwright-core';
import { openDatabase } from '../../server/database';
import { fillAccount } from '../../server/demo/fillAccount';
import type { Journey } from './driver';
import { ANN, enterEmail, press } from './steps';

const PASSWORD = 'a long secret';

/** Gives Ann an account with so many trips, the newest of them at `now`, and signs her in on a phone that may do all. */
export async function openMadeUpAccount(journey: Journey, tripCount: number, now?: Date): Promise<void> {
  const { context, dataFolder, page } = journey;
  const database = openDatabase(dataFolder);
  await fillAccount(database, { email: ANN, password: PASSWORD, tripCount, now });
  database.close();
  await context.grantPermissions(['geolocation', 'notifications']);
  await context.setGeolocation({ latitude: 57.7, longitude: 11.97 });
  await journey.open();
  await signIn(page);
}

/** On any phone. */
export async function signIn(page: Page): Promise<void> {
  await enterEmail(page);
  await page.getByLabel('Password', { exact: true }).fill(PASSWORD);
  await press(page, 'Log in');
  await press(page, "LET'S GO!");
  await press(page, 'Skip');
  await page.getByRole('tab').first().waitFor();
}
