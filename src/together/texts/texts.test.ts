import { MINUTE_MS } from '@/core/values/calendarDay';
import { ensureI18nSync, translate as t } from '@/i18n/i18n';

import { localizedActivityDisplay } from './activityTexts';
import { localizedRpcError } from './rpcErrors';
import {
  localizedPollEndsInLabel,
  localizedPollLeftStat,
  localizedWatchNightCountdownLabel,
} from './timeTexts';

beforeAll(() => ensureI18nSync().changeLanguage('en'));

test.each([
  ['', 'Something went wrong'],
  ['poll_create_forbidden', 'Only the group owner can create polls in this group.'],
  ['duplicate key value violates "group_items_key"', 'Already in this group.'],
  ['duplicate key value violates "group_members_key"', "You're already a member of this group."],
  ['permission denied for table group_items', 'permission denied for table group_items'],
])('the error "%s" reads "%s"', (message, text) => {
  expect(localizedRpcError(t, { message })).toBe(text);
});

test.each([
  [0, 'Ended', 'Ended', 'Tonight'],
  [0.5, 'Ends in 1m', '1m left', '1m'],
  [59.5, 'Ends in 1h', '1h left', '59m'],
  [119, 'Ends in 2h', '2h left', '1h'],
  [23 * 60 + 1, 'Ends in 1 day', '1d Left to vote', '23h'],
  [24 * 60 + 0.9, 'Ends in 1 day', '1d Left to vote', '1d 0h'],
  [24 * 60 + 1, 'Ends in 2 days', '2d Left to vote', '1d 0h'],
  [26 * 60 - 1, 'Ends in 2 days', '2d Left to vote', '1d 1h'],
])('%d minutes round up for a poll and down for a watch night', (minutes, ...texts) => {
  const end = new Date(minutes * MINUTE_MS).toISOString();
  const labels = [
    localizedPollEndsInLabel,
    localizedPollLeftStat,
    localizedWatchNightCountdownLabel,
  ];
  expect(labels.map((label) => label(t, end, 0))).toEqual(texts);
});

test('a watch night whose time has come is tonight until midnight', () => {
  const begun = new Date(2026, 2, 6, 20).toISOString();
  const labelAt = (day: number, hour: number) =>
    localizedWatchNightCountdownLabel(t, begun, new Date(2026, 2, day, hour).getTime());
  expect([labelAt(6, 23), labelAt(7, 0)]).toEqual(['Tonight', '']);
});

test.each([
  [{}, 'Member updated watch progress'],
  [{ myUserId: 'kian' }, 'Member watched S02E05'],
  [{ spoilerProtection: false }, 'Member watched S02E05'],
  [{ watchedItemIds: new Set(['item']) }, 'Member watched S02E05'],
  [{ watchedItemIds: null }, 'Member watched S02E05'],
])('with %j, progress reads "%s"', (options, text) => {
  const metadata = { season_number: 2, episode_number: 5 };
  const entry = {
    activity_type: 'progress_watched',
    user_id: 'kian',
    entity_id: 'item',
    metadata,
  } as const;
  const viewer = { myUserId: 'mina', watchedItemIds: new Set<string>(), ...options };
  expect(localizedActivityDisplay(t, entry, viewer).text).toBe(text);
});
