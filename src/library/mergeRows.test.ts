import { applyRefreshPatches, commitWatchlist } from './mergeRows';
import type { ShowRow } from './showRow';

const row = (id: string, fields: Partial<ShowRow> = {}) =>
  ({
    id,
    status: 'watching',
    watched_count: 3,
    watched_episodes: ['S1E1', 'S1E2', 'S1E3'],
    last_progress_at: '2026-03-01T20:00:00+00:00',
    revision: 3,
    ...fields,
  }) as ShowRow;

const idsOf = (rows: ShowRow[]) => rows.map(({ id }) => id);

test('only a complete read removes rows', () => {
  const held = [row('a'), row('b'), row('c')];
  expect(idsOf(commitWatchlist(held, [row('new'), row('a')]))).toEqual(['new', 'a']);
  expect(idsOf(commitWatchlist(held, [row('new'), row('a')], true))).toEqual([
    'new',
    'a',
    'b',
    'c',
  ]);
  expect(commitWatchlist(held, [], true)).toBe(held);
});

test('a read that brings nothing new leaves the list as it is', () => {
  const held = [row('a', { genre_ids: [16], origin_country: ['JP'] }), row('b')];
  expect(commitWatchlist(held, [row('a'), row('b')])).toBe(held);
});

test.each([
  // The same instant: the app wrote the first, the backend answers with the second.
  ['the same progress', '2026-03-01T20:00:00.000Z', 9],
  ['older progress', '2026-03-01T19:59:59Z', 9],
  ['a tick that the read has not seen', '2026-03-01T20:00:01.000Z', 4],
])('the screen holds %s', (_case, last_progress_at, watched) => {
  const held = [row('a', { watched_count: 4, last_progress_at })];
  const [merged] = commitWatchlist(held, [row('a', { watched_count: 9 })]);
  expect(merged?.watched_count).toBe(watched);
});

test('an episode marked with an earlier day elsewhere shows', () => {
  const marked = row('a', { last_progress_at: '2026-02-01T12:00:00Z', revision: 4 });
  expect(commitWatchlist([row('a')], [marked])).toEqual([marked]);
});

test('a slow read does not undo an untick that was published meanwhile', () => {
  const held = [row('a', { watched_count: 2, revision: 4 })];
  expect(commitWatchlist(held, [row('a')])).toBe(held);
});

test('a newer copy on screen takes over a status changed elsewhere', () => {
  const held = row('a', { last_progress_at: '2026-03-02T08:00:00Z', next_air_date: '2026-03-05' });
  const read = row('a', {
    status: 'on_hold',
    watched_count: 2,
    next_air_date: null,
    next_season: 2,
  });
  expect(commitWatchlist([held], [read])).toEqual([{ ...held, status: 'on_hold', next_season: 2 }]);
});

test('a refresh never undoes a tick made since it began', () => {
  const rows = [row('a'), row('b'), row('c')];
  const refreshed = rows.map((one) => ({ row: one, patch: { watched_count: 3, network: 'HBO' } }));
  const ticked = row('a', { watched_count: 4, last_progress_at: '2026-03-02T08:00:00Z' });
  const backdated = row('b', { watched_count: 4, revision: 4 });
  expect(applyRefreshPatches([ticked, backdated, rows[2]!], refreshed)).toEqual([
    ticked,
    backdated,
    { ...rows[2], network: 'HBO' },
  ]);
});
