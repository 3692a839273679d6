// @vitest-environment page
import { act } from 'react';
import { beforeEach, expect, it } from 'vitest';
import { createSchedule, writeShifts } from '../../autotracking/testing/schedule';
import { TripTypeId } from '../../database/tripCodes';
import { initRealm, UserDAO } from '../../database/userDatabase';
import { UserState } from '../../database/userState';
import { getWorkHourConfig, saveWorkHourConfig } from '../../domain/workHours/workHours';
import { showScreen } from '../../onboarding/testing/showScreen';
import { alerts } from '../../platform/alerts';
import { replaceService } from '../../platform/service';
import { setWorkHoursModalVisible } from '../../store/controlActions';
import { WorkHoursContainer } from './WorkHoursContainer';

let questions: string[];

beforeEach(() => {
  questions = [];
  replaceService(alerts, { show: (title) => void questions.push(title) });
  initRealm('ann');
  UserState.set({ userId: 'ann' });
  UserDAO().update({ id: 'ann', email: 'a@b.c', name: 'Ann', countryId: 'DK', authToken: 'secret' });
  saveWorkHourConfig({
    sameHoursEveryDay: false,
    weekSchedule: createSchedule({ mon: '08:00-12:00 13:00-17:00', tue: '08:00-18:00' }),
  });
});

async function open() {
  const screen = await showScreen(<WorkHoursContainer />, { earlier: [setWorkHoursModalVisible(true) as never] });
  /** `field` is the time that the field shows now. */
  const choose = async (field: string, time: string) => {
    await screen.press(field);
    await screen.fill('Date and time', time);
    await screen.press('OK');
  };
  return { ...screen, choose };
}

it.each([
  ['13:00', '11:00', '08:00-12:00 13:00-17:00', true],
  ['13:00', '12:00', '08:00-12:00 12:00-17:00', false],
  ['17:00', '09:00', '08:00-12:00 13:00-17:00', true],
  ['17:00', '08:00', '08:00-12:00 13:00-08:00', false],
])('changes the time %s to %s, unless shifts would overlap', async (field, time, expected, isRefused) => {
  const { choose, press } = await open();
  await choose(field, time);
  expect(questions).toEqual(isRefused ? ['Overlapping shifts'] : []);
  await press('Save');
  expect(writeShifts(getWorkHourConfig().weekSchedule.mon.shifts)).toBe(expected);
});

it('adds a new shift only after the user has chosen both of its times', async () => {
  const { choose, press, page } = await open();
  await press('Add another shift');
  expect(page.textContent).toContain('-');
  await choose('Stop time: -', '02:00');
  await choose('Start time: -', '20:00');
  await press('Save');
  expect(writeShifts(getWorkHourConfig().weekSchedule.tue.shifts)).toBe('08:00-18:00 20:00-02:00');
});

it("keeps the user's edits when another phone changes the work hours", async () => {
  const { press, page, getState } = await open();
  await press('Saturday');
  await act(async () => saveWorkHourConfig({ tripTypeInsideHours: TripTypeId.PRIVATE }));
  await act(() => new Promise((resolve) => void setTimeout(resolve, 20)));
  await press('Close');
  const getSaturday = () => page.querySelector<HTMLElement>('[role=checkbox][aria-label=Saturday]');
  expect(getSaturday()?.getAttribute('aria-checked')).toBe('true');
  expect([questions, getState().sheets.openSheet]).toEqual([['Discard changes?'], 'workHours']);
  await act(async () => getSaturday()?.click());
  await press('Close');
  expect(getState().sheets.openSheet).toBeUndefined();
});
