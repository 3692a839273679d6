import { expect, test } from 'vitest';
import { createRandom } from '../../app/database/engine/testing/random';
import { addDays } from '../localTimes';
import { Phone } from '../testing/phone';
import { runTestServer } from '../testing/testServer';

const server = runTestServer();

const TRIPS = 12;
const readCents = (amount = '') => Number(amount.replace(/\D/g, ''));

/** The longest trips, and the official amount for the distance of a year, in cents. */
const COUNTRIES = {
  DK: { maxKilometres: 50, getCents: (kilometres: number) => kilometres * 379 },
  FR: {
    maxKilometres: 6000,
    getCents: (kilometres: number) =>
      Math.min(kilometres * 63.6, kilometres > 20_000 ? kilometres * 42.7 : kilometres * 35.7 + 139_500),
  },
};

/**
 * A user who adds, corrects, moves and deletes trips between reports, and whose employer pays what each paper asks for.
 * Returns the sum of these payments, and what the final trips are worth, in cents.
 */
async function live(seed: number, countryId: keyof typeof COUNTRIES): Promise<{ paid: number; owed: number }> {
  const { maxKilometres, getCents } = COUNTRIES[countryId];
  const random = createRandom(seed);
  const phone = await new Phone(server).signUp(`${seed}@example.com`, countryId);
  const { data } = await phone.sync();
  const vehicleId = data.find(({ type }) => type === 'vehicle')?.id;
  const organisationId = data.find(({ type }) => type === 'organisation')?.id;
  const distances = new Map<number, number>();
  let paid = 0;
  const read = async (path: string) => (await phone.open(path)).text();

  const changeTrip = async () => {
    const id = random(TRIPS);
    const kilometres = 1 + random(maxKilometres);
    const tripTypeId = 1 + Number(random(3) === 0);
    const startAt = `${addDays('2024-03-01', random(90))}T08:00:00Z`;
    const attributes = { startAt, stopAt: startAt, distance: kilometres * 1000, tripTypeId, vehicleId, organisationId };
    await phone.sync([{ id: `${seed}-${id}`, type: 'trip', attributes }]);
    distances.set(id, tripTypeId === 1 ? kilometres : 0);
  };

  /** Makes the report that a preview shows, if there is one, and lets the employer pay. */
  const report = async (previewPath: string) => {
    const [, form] = (await read(previewPath.replaceAll('&amp;', '&'))).split('action="/reports"');
    if (!form) {
      return;
    }
    const fields = Array.from(form.matchAll(/type="hidden" name="(\w+)" value="([^"]*)"/g), ([, ...field]) => field);
    const isReplacement = `${random(2) === 1}`;
    const answer = await phone.open('/reports', { ...Object.fromEntries(fields), isReplacement });
    const page = await read(`${answer.headers.get('location')}`);
    const [, total, difference] = page.matchAll(/<dt>(.*?)<\/dt><dd>(.*?)<\/dd>/g);
    const [, title, amount] = difference ?? total ?? [];
    paid += readCents(amount) * (title?.startsWith('Overpaid') ? -1 : 1);
  };

  for (let step = 0; step < 12; step++) {
    await changeTrip();
    await changeTrip();
    const ids = Array.from((await read('/reports')).matchAll(/href="\/reports\/([\w-]+)">\s*<span>/g), ([, id]) => id);
    const month = `2024-0${3 + random(3)}`;
    const isCorrection = ids.length > 0 && random(2) === 1;
    await report(
      `/reports/preview?${isCorrection ? `correctedId=${ids[random(ids.length)]}` : `from=${month}-01&to=${month}-30`}`,
    );
  }
  // In the end, the user does whatever “New report” asks for.
  const wholePeriod = '/reports/preview?from=2024-03-01&to=2024-05-31';
  for (let next: string | undefined = wholePeriod; next; ) {
    await report(next);
    const preview = await read(wholePeriod);
    const [, correctionLink] = /since this report.*?href="([^"]*)"/s.exec(preview) ?? [];
    next = correctionLink ?? (preview.includes('id="make"') ? wholePeriod : undefined);
  }
  const total = [...distances.values()].reduce((sum, kilometres) => sum + kilometres, 0);
  return { paid, owed: getCents(total) };
}

test('whatever users correct after their reports, each trip is paid once, with its final amount', async () => {
  for (const { paid, owed } of await Promise.all([1, 2, 3, 4, 5, 6].map((seed) => live(seed, 'DK')))) {
    expect(paid).toBe(owed);
  }
  // These users pass 20,000 km. Each of their amounts is rounded to the cent, but the official sum only once.
  for (const { paid, owed } of await Promise.all([7, 9, 13].map((seed) => live(seed, 'FR')))) {
    expect(paid).toBeCloseTo(owed, -1);
  }
}, 60_000);
