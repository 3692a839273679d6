// @vitest-environment page
import { expect, it } from 'vitest';
import { initRealm, LocationDAO } from '../../database/userDatabase';
import { showScreen } from '../../onboarding/testing/showScreen';
import { LocationList } from './LocationList';

it('finds a place even if the search text ends with a space', async () => {
  initRealm('ann');
  const names = ['Office', ...Array.from({ length: 10 }, (_, index) => `Customer ${index}`)];
  LocationDAO().updateAll(
    names.map((name) => ({ id: name, name, address: 'Road 1', countryId: 'SE', lat: 57, lon: 12 })),
  );
  const { fill, page } = await showScreen(<LocationList />);
  await fill('settings-list-filterinput-testID', 'office ');
  expect(page.textContent).toBe('OfficeRoad 1');
});
