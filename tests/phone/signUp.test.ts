import { afterEach, expect, test } from 'vitest';
import { type Journey, startJourney } from './journey';
import { signUp } from './steps';

let journey: Journey;

afterEach(() => journey.end());

test('a new person is led through the setup into the empty inbox', async () => {
  journey = await startJourney('android');
  const { person, phone } = journey;
  await signUp(person);
  await person.press('Continue');
  await person.answer('ACTIVITY_RECOGNITION', 'Allow');
  await person.see('Location access');
  await person.press('Continue');
  await person.answer('ACCESS_FINE_LOCATION', 'Allow');
  await person.answer('Allow all the time', 'Continue');
  await person.answer('ACCESS_BACKGROUND_LOCATION', 'Allow');
  await person.see('Enable notifications');
  await person.press('Continue');
  await person.answer('POST_NOTIFICATIONS', 'Allow');
  await person.see('You did it!');
  await person.press('Done');
  await person.press('Skip');
  await person.see('Your next trip will be tracked automatically and show up here.');
  expect(phone.errors).toEqual([]);
});
