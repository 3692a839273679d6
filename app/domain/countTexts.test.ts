import { expect, it } from 'vitest';
import { initialize, loadTranslations } from '../localization/translations';
import { runtime } from '../platform/runtime';
import { replaceService } from '../platform/service';
import { getCountryName } from './countryNames';
import { getTripCountText } from './countTexts';
import { getFormattedDistance } from './distanceTexts';

it("writes trip counts, distances and country names in the user's language", () => {
  replaceService(runtime, { getLanguageTag: () => 'fr-FR' });
  initialize();
  const list = {
    list_item_subtitle_single: '{{tripsCount}} trajet',
    list_item_subtitle_plural: '{{tripsCount}} trajets',
  };
  loadTranslations({ fr: { trips: { list } } });
  expect([0, 1, 2].map(getTripCountText)).toEqual(['0 trajet', '1 trajet', '2 trajets']);
  expect(getFormattedDistance(12.34, 'km')).toBe('12,3 km');
  expect(getCountryName('DE')).toBe('Allemagne');
  expect(getCountryName('')).toBe('');
  replaceService(runtime, { getLanguageTag: () => 'en' });
  initialize();
});
