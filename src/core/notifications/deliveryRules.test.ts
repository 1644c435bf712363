/*
 * Checks the delivery rules against fixed local times, one table row per case: first the
 * quiet-hours window alone, then the decision per channel with settings laid over the defaults.
 * The last table covers how a stored bound is shown to the user.
 */
import { localizedQuietTimeLabel } from '@/notifications/settings/deliveryTypes';

import {
  canDeliver,
  DEFAULT_SETTINGS,
  isWithinQuietHours,
  type NotificationSettingsRecord,
} from './deliveryRules';

/**
 * Without an offset the string is read as local time, which is what the quiet-hours check
 * compares, so the cases hold in every time zone.
 */
const at = (time: string) => new Date(`2026-03-04T${time}`);

// The start is inclusive and the end exclusive. Equal bounds, "24:00:00" and "8am" give no quiet
// time at all.
test.each([
  ['23:00:00', '07:00:00', '23:00', true],
  ['23:00:00', '07:00:00', '06:59', true],
  ['23:00:00', '07:00:00', '07:00', false],
  ['23:00:00', '07:00:00', '22:59', false],
  ['7:30', '17:00:00', '07:30', true],
  ['09:00:00', '17:00:00', '17:00', false],
  ['08:00:00', '08:00:00', '08:00', false],
  ['20:00:00', '24:00:00', '21:00', false],
  ['8am', '17:00:00', '09:00', false],
])('from %s to %s, %s is quiet: %s', (quiet_hours_from, quiet_hours_to, time, isQuiet) => {
  const hours = { quiet_hours_enabled: true, quiet_hours_from, quiet_hours_to };
  expect(isWithinQuietHours(hours, at(time))).toBe(isQuiet);
});

// "constructor" exists on every plain object by inheritance, but what is found there has no
// switches, so it counts as off.
test.each([
  [{}, 'feed_like', [true, true]],
  [{}, 'new_trailers', [true, false]],
  [{}, 'constructor', [false, false]],
  [{ quiet_hours_enabled: true }, 'feed_like', [true, false]],
  [{ notifications_enabled: false }, 'feed_like', [false, false]],
])('at night with %j, %s goes to the app and the device: %j', (patch, type, expected) => {
  const types = {
    feed_like: { in_app_enabled: true, push_enabled: true },
    new_trailers: { in_app_enabled: true, push_enabled: false },
  };
  const settings = { ...DEFAULT_SETTINGS, ...patch, types } as NotificationSettingsRecord;
  const channels = ['in_app', 'push'] as const;
  expect(channels.map((channel) => canDeliver(settings, type, channel, at('23:30')))).toEqual(
    expected,
  );
});

test.each([
  ['00:30:00', 'en', /^12:30\sAM$/],
  ['23:00:00', 'fa', /^۲۳:۰۰$/],
  [null, 'en', /^—$/],
])('the label of %s in %s', (time, language, label) => {
  expect(localizedQuietTimeLabel(time, language)).toMatch(label);
});
