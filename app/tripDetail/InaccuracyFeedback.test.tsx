// @vitest-environment page
import { NavigationContext } from '@react-navigation/native';
import type { ReactElement } from 'react';
import { beforeEach, expect, it, vi } from 'vitest';
import { initRealm, TripDAO } from '../database/userDatabase';
import { http } from '../platform/http';
import { replaceService } from '../platform/service';
import { draw } from '../ui/testing/draw';
import { InaccuracyFeedback } from './InaccuracyFeedback';
import { InaccuracyFeedbackModal } from './InaccuracyFeedbackModal';

let sent: { variables: unknown }[];
let isOnline: boolean;
beforeEach(() => {
  initRealm('anna');
  TripDAO().update({ id: '7' });
  sent = [];
  isOnline = false;
  replaceService(http, {
    async fetch(_, options) {
      sent.push(JSON.parse(String(options?.body)));
      if (!isOnline) {
        throw new Error('There is no network');
      }
      return new Response('{"data":{}}', { headers: { 'Content-Type': 'application/json' } });
    },
  });
});

const navigation = { isFocused: () => true, addListener: () => () => {} };
const onScreen = (element: ReactElement) => (
  <NavigationContext.Provider value={navigation as never}>{element}</NavigationContext.Provider>
);

async function openForm() {
  const drawn = await draw(
    onScreen(<InaccuracyFeedback tripId="7" onDone={() => {}} onClosePress={() => {}} showHelpCenter={() => {}} />),
  );
  return { ...drawn, canSend: () => drawn.find('Send report').ariaDisabled !== 'true' };
}

it('moves through the answers with the arrow keys', async () => {
  const { find } = await openForm();
  find('Start position is wrong').focus();
  document.activeElement?.dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowDown', bubbles: true }));
  expect(document.activeElement?.ariaLabel).toBe('Stop position is wrong');
});

it('requires a comment only if no answer fits, and says thanks after sending the report', async () => {
  const { page, press, fill, canSend } = await openForm();
  expect(canSend()).toBe(false);
  await press('Other');
  expect(canSend()).toBe(false);
  await fill('Tell us more', 'Through the river');
  expect(canSend()).toBe(true);
  await press('Route is partially wrong');
  await press('Send report');
  await vi.waitFor(() => expect(canSend()).toBe(true));
  expect(TripDAO().get('7')?.inaccuracyFeedbackSubmitted).not.toBe(true);
  isOnline = true;
  await press('Send report');
  await vi.waitFor(() => expect(page.textContent).toContain('Thank you for your feedback!'));
  const comment = 'Through the river';
  expect(sent[0]?.variables).toEqual({
    tripId: '7',
    isInaccurate: true,
    category: 'route_is_partially_wrong',
    comment,
  });
  expect(TripDAO().get('7')?.inaccuracyFeedbackSubmitted).toBe(true);
});

it('offers "Cancel" again after the user closed the form while it was being sent', async () => {
  let answer = () => {};
  const request = new Promise<Response>((resolve) => {
    answer = () => resolve(new Response('{"data":{}}', { headers: { 'Content-Type': 'application/json' } }));
  });
  replaceService(http, { fetch: () => request });
  const onClose = vi.fn();
  const show = (visible: boolean) =>
    onScreen(<InaccuracyFeedbackModal tripId="7" visible={visible} onClose={onClose} />);
  const { press, update } = await draw(show(true));
  await press('Route is partially wrong');
  await press('Send report');
  await update(show(false));
  answer();
  await vi.waitFor(() => expect(TripDAO().get('7')?.inaccuracyFeedbackSubmitted).toBe(true));
  await update(show(true));
  await press('Cancel');
  expect(onClose).toHaveBeenCalled();
});
