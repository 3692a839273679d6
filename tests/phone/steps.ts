import type { Person } from './person';

// What several journeys do on their way.

/** From the welcome screen to the first step of the setup that asks for permissions. */
export async function signUp(person: Person): Promise<void> {
  await person.openApp();
  await person.press('Sign up with email');
  await person.fill(/name/, 'Ann');
  await person.press('Next');
  await person.fill(/email/, 'ann@example.com');
  await person.press('Next');
  await person.see('Your country');
  await person.press('Next');
  await person.fill('Password', 'a long secret');
  await person.press('Next');
  await person.see('Your first vehicle');
  await person.press('Skip');
  await person.see('Mileage rates');
  await person.press('Skip');
  await person.see('Enable auto-tracking');
}
