// @vitest-environment page
import { expect, it } from 'vitest';
import { draw } from '../ui/testing/draw';
import { TripTypeChooser } from './TripTypeChooser';

it.each([
  ['US', ['Personal', 'Business', 'Medical*', 'Charity']],
  ['SE', ['Personal', 'Business']],
  ['', ['Personal', 'Business']],
])('offers the trip types of the country "%s"', async (countryId, texts) => {
  const chosen: number[] = [];
  const { page, press } = await draw(
    <TripTypeChooser tripTypeId={3} countryId={countryId} setTripType={(id) => chosen.push(id)} />,
  );
  const buttons = [...page.querySelectorAll('[role=radio]')];
  expect(buttons.map((button) => button.textContent + (button.ariaChecked === 'true' ? '*' : ''))).toEqual(texts);
  for (const text of texts) {
    await press(text.replace('*', ''));
  }
  expect(chosen).toEqual([2, 1, 3, 4].slice(0, texts.length));
});
