import { afterEach, expect, it } from 'vitest';
import { type Journey, startJourney } from './journey';
import { ANN, isIPhone, press as pressIn, waitForHeading as waitForHeadingIn, write } from './steps';

let journey: Journey;

afterEach(() => journey.end());

const getTextFiles = () =>
  journey.page.evaluate(() =>
    (performance.getEntriesByType('resource') as PerformanceResourceTiming[])
      .map(({ name, initiatorType }) => `${initiatorType} ${name.replace(/.*\//, '')}`)
      .filter((name) => /\b[a-z]{2}-\w{32}\.js$/.test(name)),
  );

it("the app loads only the texts in the phone's language, and stores them for offline use", async () => {
  journey = await startJourney({ language: 'da-DK' });
  const { page } = journey;
  await journey.open();
  await page.waitForSelector('h1');
  expect(await getTextFiles()).toEqual([expect.stringMatching(/^link da-/)]);
  expect(await page.locator('html').getAttribute('lang')).toBe('da');

  await journey.waitUntilStoredOffline();
  await journey.goOffline();
  await journey.open();
  await page.waitForSelector('h1');
  expect(journey.errors).toEqual([]);
});

it('the app speaks Finnish from the welcome screen to the first report', async () => {
  journey = await startJourney({ language: 'fi-FI' });
  const { context, page } = journey;
  const press = (name: string) => pressIn(page, name);
  const waitForHeading = (heading: string) => waitForHeadingIn(page, heading);
  await context.grantPermissions(['geolocation', 'notifications']);
  await context.setGeolocation({ latitude: 57.7, longitude: 11.97 });
  await journey.open();
  await press('Luo tili Googlella');
  const dialog = page.getByRole('dialog');
  await write(dialog.getByLabel('Sähköposti'), ANN);
  await write(dialog.getByLabel('Nimi'), 'Aino');
  await write(dialog.getByLabel('Salasana'), 'a long secret');
  await dialog.getByRole('button', { name: 'Kirjaudu sisään' }).click();

  await waitForHeading('Maa');
  await page.getByRole('button', { name: 'Suomi' }).waitFor();
  await press('Seuraava');
  await waitForHeading('Ensimmäinen ajoneuvosi');
  await press('Ohita');
  await page.getByText('Verovapaat kilometrikorvaukset: Suomi').waitFor();
  await press('Seuraava');
  await press('Jatka');
  if (isIPhone) {
    await waitForHeading('Sijaintilupa');
    await press('Jatka');
  }
  await waitForHeading('Kaikki valmista!');
  await press('Valmis');
  await press('Ohita');

  await page.getByRole('tab', { name: 'Matkat' }).click();
  await press('Lisää matka käsin');
  for (const [title, address] of [
    ['Valitse lähtöpaikka', 'Vasagatan 12'],
    ['Valitse määränpää', 'Linnégatan 10'],
  ] as const) {
    await page.getByText(title).waitFor();
    await write(
      page.getByTestId('select-location-filterinput-testID').filter({ visible: true }),
      `${address}, Göteborg`,
    );
    await page.getByRole('button', { name: address }).filter({ visible: true }).first().click();
    await press('Tallenna');
  }
  await page.getByRole('radio').first().waitFor();
  await press('Valitse');
  await waitForHeading('Matka lisätty!');
  await press('Sulje');
  await press('Valmis');

  await page.getByRole('tab', { name: 'Raportit' }).click();
  const report = page.frameLocator('iframe');
  await report.getByRole('link', { name: 'Uusi raportti' }).click();
  await report.getByText('1 matka').first().waitFor();
  await report.getByRole('button', { name: 'Luo raportti' }).click();
  await report.getByRole('link', { name: 'Lataa PDF' }).waitFor();

  // This is what a proxy answers while the server is stopped.
  journey.faults.push({ path: '/reports', status: 502, body: 'Bad Gateway' });
  await page.getByRole('tab', { name: 'Raportit' }).click();
  await page.getByText('Palvelimissamme on häiriö.').waitFor();
  expect(journey.errors).toEqual([]);
});
