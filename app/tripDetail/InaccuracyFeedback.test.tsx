// @vitest-environment jsdom
import { NavigationContext } from '@react-navigation/native';
import { beforeEach, expect, it, vi } from 'vitest';
import { initRealm, TripDAO } from '../database/userDatabase';
import { http } from '../platform/http';
import { replaceService } from '../platform/service';
import { draw } from '../ui/testing/draw';
import { InaccuracyFeedback } from './InaccuracyFeedback';

let sent: { variables: unknown }[];
beforeEach(() => {
  initRealm('anna');
  TripDAO().update({ id: '7' });
  sent = [];
  replaceService(http, {
    async fetch(_, options) {
      sent.push(JSON.parse(String(options?.body)));
      throw new Error('There is no network');
    },
  });
});

async function openForm() {
  const navigation = { isFocused: () => true, addListener: () => () => {} };
  const drawn = await draw(
    <NavigationContext.Provider value={navigation as never}>
      <InaccuracyFeedback tripId="7" onDone={() => {}} onClosePress={() => {}} showHelpCenter={() => {}} />
    </NavigationContext.Provider>,
  );
  return { ...drawn, canSend: () => drawn.find('Send report').ariaDisabled !== 'true' };
}

it('asks for words only where no answer fits, sends them with any answer, and remembers that it was told', async () => {
  const { page, press, fill, canSend } = await openForm();
  expect(canSend()).toBe(false);
  await press('Other');
  expect(canSend()).toBe(false);
  await fill('Tell us more', 'Through the river');
  expect(canSend()).toBe(true);
  await press('Route is partially wrong');
  await press('Send report');
  expect(page.textContent).toContain('Thank you for your feedback!');
  const comment = 'Through the river';
  expect(sent[0]?.variables).toEqual({
    tripId: '7',
    isInaccurate: true,
    category: 'route_is_partially_wrong',
    comment,
  });
  await vi.waitFor(() => expect(TripDAO().get('7')?.inaccuracyFeedbackSubmitted).toBe(true));
});
