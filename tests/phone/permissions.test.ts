import { afterEach, expect, test } from 'vitest';
import { type Journey, startJourney } from './journey';
import { signUp } from './steps';

let journey: Journey;

afterEach(() => journey.end());

test.each(['android', 'ios'] as const)(
  'who refuses %s the location learns what is missing, and can still allow it',
  async (os) => {
    journey = await startJourney(os);
    const { person, phone } = journey;
    await signUp(person);
    await person.press('Continue');
    await person.answer(os === 'android' ? 'ACTIVITY_RECOGNITION' : 'MOTION', 'Allow');
    if (os === 'android') {
      // Google Play looks for these words before the question of the system.
      await person.see(/collects your location to .* even when the app is closed or not in use/);
    }
    await person.press('Continue');
    await person.answer('LOCATION', 'Don’t allow');
    if (os === 'android') {
      await person.answer('No trips without your location', 'Continue anyway');
    }
    await person.see('Almost there!');
    await person.press('Continue');
    await person.see(/^\d issues? found$/);
    if (os === 'android') {
      // It may ask once more.
      await person.press('Location access');
      await person.press('Change setting');
      await person.answer('ACCESS_FINE_LOCATION', 'Allow');
      await person.answer('Allow all the time', 'Continue');
      await person.answer('ACCESS_BACKGROUND_LOCATION', 'Allow');
      await person.press('Battery optimization');
      await person.press('Change setting');
      await person.answer('REQUEST_IGNORE_BATTERY_OPTIMIZATIONS', 'Allow');
    } else {
      await person.press('Go to settings');
      phone.permissions.grant('ios.permission.LOCATION_WHEN_IN_USE', 'ios.permission.LOCATION_ALWAYS');
      await person.openApp();
    }
    await person.see('Everything is up and running');
    await person.press('Done');
    await person.see('You did it!');
    expect(phone.errors).toEqual([]);
  },
);
