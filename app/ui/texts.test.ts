import { expect, it } from 'vitest';
import { pluralize, removeLeadingSlash, stringWithMaxLength } from '../foundation/strings';
import { t } from '../localization/translations';
import { installFakeClock } from '../platform/testing/fakeClock';
import * as account from './accountTexts';
import * as permissions from './permissionTexts';
import * as settings from './settingsTexts';
import * as trips from './tripTexts';
import { getStatusTextForWorkHoursPromotionActionSheet, getWorkHourDaySelectionSummary } from './workHourTexts';

const NOTIFICATION = 'permission.notification.permission_screen.context';
const LOCATION = 'permission.location.permission_screen';

it.each<[chosen: unknown, expected: unknown]>([
  [permissions.getHeadlineTextForNotificationActionSheet(), t(`${NOTIFICATION}.default.headline`)],
  [permissions.getHeadlineTextForNotificationActionSheet('CONTEXT_SETUP'), t(`${NOTIFICATION}.default.headline`)],
  [permissions.getHeadlineTextForNotificationActionSheet('CONTEXT_ADD_BEACON'), t(`${NOTIFICATION}.default.headline`)],
  [permissions.getBodyTextForNotificationActionSheet('CONTEXT_ADD_BEACON'), t(`${NOTIFICATION}.motion_or_beacon.body`)],
  [permissions.getLocationPermissionHeadlineText('location_always', 'CONTEXT_ADD_BEACON'), t(`${LOCATION}.headline_always`)], // biome-ignore format: one row
  [permissions.getDoNotStartTrackingToastText('LOCATION_PERMISSION_RESPONSE'), t('permission.location.decline_toast')],
  [permissions.getDoNotStartTrackingToastText('OTHER'), undefined],
  [trips.getTripStartingStatusTextByStartType(0), { headline: t('trips.tracking.recording') }],
  [trips.getTripStoppingStatusTextByStartType(6), { headline: t('trips.tracking.status.stopping.headline') }],
  [trips.getTripInactivityStatusTextByStartType(6), { headline: 'Have you arrived?', text: t('trips.tracking.status.inactivity.manual.text') }], // biome-ignore format: one row
  [trips.getHomeTripInboxEmptyStateCardString('ready', 'button'), undefined],
  [trips.getTripExtensionSummaryText(true, 0, '2 km'), t('trips.extension.select_extension_summary_start_multiple_suggestions', { distance: '2 km' })], // biome-ignore format: one row
  [trips.getInaccuracyFeedbackTitle('like'), ''],
  [account.getServerErrorText(500), t('server_errors.generic')],
  [account.getLoginResetText('done', 'a@b.c'), t('login.reset_done', { email: 'a@b.c' })],
  [account.getOneTimeSignInErrorText('Other'), undefined],
  [settings.getEditVehicleButtonText(true), 'Permanently delete vehicle'],
  [settings.getOdometerReminderTitle('none'), t('settings.odometer.odometer_usage.reminder_title.default')],
  [getStatusTextForWorkHoursPromotionActionSheet('x'), t('settings.work_hours.promotion.sheet.tracking_pain.status')],
])('chooses %j', (chosen, expected) => {
  expect(chosen).toEqual(expected);
});

const week = (...days: string[]) =>
  Object.fromEntries(['mon', 'tue', 'wed', 'thu', 'fri', 'sat', 'sun'].map((day) => [day, days.includes(day)]));

it.each([
  [week('mon', 'tue', 'wed', 'thu', 'fri', 'sat', 'sun'), t('settings.work_hours.every_day')],
  [week('mon', 'tue', 'wed', 'thu', 'fri'), t('settings.work_hours.weekdays')],
  [week('sat', 'sun'), t('settings.work_hours.weekends')],
  [week('sun', 'mon', 'wed'), 'Mon, Wed, Sun'],
  [week(), ''],
  [{ sat: true, sun: true }, 'Sat, Sun'],
])('names the work days %j', (days, summary) => {
  expect(getWorkHourDaySelectionSummary(days)).toBe(summary);
});

it.each([
  ['2024-05-17T18:00:00Z', /18:00/],
  ['2024-05-16T18:00:00Z', /18:00/],
  ['2024-05-18T18:00:00Z', t('trips.home_tab.auto_track_resumes_in_one_day')],
  ['2024-05-20T08:00:00Z', t('trips.home_tab.auto_track_resumes_in', { days: 3 })],
])('says when a pause until %s is over', (end, text) => {
  installFakeClock('2024-05-17T12:00:00Z');
  expect(trips.getRemainingPauseDuration(new Date(end))).toMatch(text);
});

it.each([
  [stringWithMaxLength('Twelve chars', 10), 'Twelve ...'],
  [stringWithMaxLength('Ten chars.', 10), 'Ten chars.'],
  [stringWithMaxLength('abc', 2), undefined],
  [removeLeadingSlash('//a/b'), 'a/b'],
  [pluralize(1, 'trip', 'trips'), '1 trip'],
  [pluralize(0, 'trip', 'trips'), '0 trips'],
])('writes %s', (written, expected) => {
  expect(written).toBe(expected);
});
