import type { NewRow } from '@/core/backend/database';
import { HOUR_MS, localToday } from '@/core/values/calendarDay';
import { getGroupActivity } from '@/together/service/activity';
import type { GroupItem } from '@/together/service/groupRecords';
import { createGroup } from '@/together/service/groups';
import { getItemProgress } from '@/together/service/itemProgress';
import { addGroupItem, getGroupItems, setCurrentlyWatching } from '@/together/service/items';
import { removeLibraryRow, updateLibraryRow } from '@/tracking/libraryWrites';
import { addToLibrary, libraryRow, signInApp } from '@backend/testing/appMember';
import { eventually } from '@backend/testing/eventually';
import { loseResponses } from '@backend/testing/requests';
import { ignoreWarnings } from '@backend/testing/warnings';

import {
  type Checklist,
  checklistOfRow,
  isBeforeItsHour,
  openChecklist,
  refreshChecklist,
  saveToggle,
  type Series,
} from './checklist';

ignoreWarnings('TMDB responded 404');

const ALL = ['S1E1', 'S1E2', 'S1E3'];
const series = {
  details: {
    status: 'Ended',
    number_of_episodes: 3,
    seasons: [{ season_number: 1, episode_count: 3 }],
  },
  episodesBySeason: {},
} as Series;

/** A group starts to watch a series that is in the viewer's library. */
async function watchInGroup(columns: Partial<NewRow<'watchlist'>>) {
  const row = await addToLibrary(await signInApp(), { total_episodes: 3, ...columns });
  const group = await createGroup({ name: 'Night owls' });
  const title = { tmdbId: row.tmdb_id, mediaType: 'tv', title: 'Ferry' };
  await setCurrentlyWatching(group.id, (await addGroupItem(group.id, title)).id);
  const item = (await getGroupItems(group.id))[0]!;
  const toggle = (shown: Checklist, episode_number: number, adding = true) =>
    saveToggle(item, shown, { episode: { season_number: 1, episode_number }, adding }, series);
  return { id: row.id, item, toggle };
}

const ownProgress = ({ group_id, id }: GroupItem) => getItemProgress(group_id, id);

test('quick ticks keep each other and a tick made elsewhere, and finishing tells the group', async () => {
  const { id, item, toggle } = await watchInGroup({});
  const shown = await openChecklist(item, false);
  await updateLibraryRow(id, { watched_episodes: ['S1E1'], watched_count: 1 });
  void toggle(shown, 2);
  void toggle(shown, 3);
  expect(await openChecklist(item, true)).toMatchObject({ mode: 'watching', keys: ALL });
  expect(await libraryRow(id)).toMatchObject({ status: 'completed', watched_count: 3 });
  await eventually(async () => expect(await ownProgress(item)).toMatchObject([{ watched: true }]));
});

test('after a write elsewhere, a row that only counts its episodes still shows them ticked', async () => {
  const row = await addToLibrary(await signInApp(), { watched_count: 2 });
  expect(checklistOfRow(row, series)).toMatchObject({ keys: ['S1E1', 'S1E2'] });
});

test('a checklist left open shows the ticks of other devices, and adds no series that they removed', async () => {
  const { id, item } = await watchInGroup({});
  const shown = await openChecklist(item, false);
  await updateLibraryRow(id, { watched_episodes: ['S1E1'], watched_count: 1 });
  const refreshed = await refreshChecklist(shown, series);
  expect(refreshed).toMatchObject({ rowId: id, mode: 'watching', keys: ['S1E1'] });
  await removeLibraryRow(id);
  expect(await refreshChecklist(refreshed, series)).toBe(refreshed);
});

test('a tick whose response is lost counts', async () => {
  const { item, toggle } = await watchInGroup({});
  const shown = await openChecklist(item, false);
  const saved = await toggle(shown, 1).finally(loseResponses('PATCH', '/watchlist'));
  expect(saved.keys).toEqual(['S1E1']);
});

test('taps after a finished pass leave the history alone; a tick opens the next pass', async () => {
  const { id, item, toggle } = await watchInGroup({
    status: 'rewatching',
    watched_episodes: ALL,
    watched_count: 3,
    rewatch_episodes: ['S1E1', 'S1E2'],
  });
  const shown = await openChecklist(item, false);
  const [finished] = await Promise.all([toggle(shown, 3), toggle(shown, 1, false)]);
  expect(finished).toMatchObject({ mode: 'passFinished', keys: [] });
  await toggle(finished, 2);
  expect(await libraryRow(id)).toMatchObject({
    status: 'rewatching',
    rewatch_count: 1,
    rewatch_episodes: ['S1E2'],
    watched_episodes: ALL,
  });
});

test('an episode first watched in a rewatch pass is watched until it is unticked there', async () => {
  const seen = { watched_episodes: ['S1E1'], watched_count: 1 };
  const { id, item, toggle } = await watchInGroup({ status: 'rewatching', ...seen });
  const ticked = await toggle(await openChecklist(item, false), 2);
  expect(await libraryRow(id)).toMatchObject({
    watched_episodes: ['S1E1', 'S1E2'],
    watched_count: 2,
  });
  await toggle(ticked, 2, false);
  expect(await libraryRow(id)).toMatchObject({ status: 'rewatching', ...seen });
});

test('specials finish neither a series nor start a rewatch pass', async () => {
  const { id, item, toggle } = await watchInGroup({
    status: 'completed',
    watched_episodes: ['S0E1', 'S0E2', 'S1E1'],
    watched_count: 1,
  });
  const shown = await openChecklist(item, false);
  expect(shown.mode).toBe('watching');
  await toggle(shown, 2);
  expect(await libraryRow(id)).toMatchObject({ status: 'watching', watched_count: 2 });
  expect(await ownProgress(item)).not.toMatchObject([{ watched: true }]);
});

test('an episode cannot be ticked before its hour', async () => {
  const { id, item, toggle } = await watchInGroup({
    next_season: 1,
    next_episode: 2,
    next_air_date: localToday(),
    next_air_stamp: new Date(Date.now() + HOUR_MS).toISOString(),
  });
  const shown = await openChecklist(item, false);
  expect(['S1E1', 'S1E2'].map((key) => isBeforeItsHour(shown, key))).toEqual([false, true]);
  expect(await toggle(shown, 2)).toMatchObject({ keys: [] });
  expect(await toggle(shown, 1)).toMatchObject({ keys: ['S1E1'] });
  expect(await libraryRow(id)).toMatchObject({ watched_episodes: ['S1E1'] });

  // A pass may add episodes that had not been watched before it.
  await updateLibraryRow(id, { status: 'rewatching' });
  const inPass = await openChecklist(item, false);
  expect(await toggle(inPass, 2)).toMatchObject({ keys: [] });
});

test('the group hears once of a series that was finished on a card, and no rewatch pass starts', async () => {
  const { id, item } = await watchInGroup({ watched_episodes: ['S1E1', 'S1E2'], watched_count: 2 });
  const finished = { watched_episodes: ALL, watched_count: 3, status: 'completed' } as const;
  await updateLibraryRow(id, { ...finished, last_progress_at: new Date().toISOString() });
  await openChecklist(item, false);
  expect(await openChecklist(item, false)).toMatchObject({ mode: 'watching', keys: ALL });
  expect(await libraryRow(id)).toMatchObject(finished);
  const told = async () =>
    (await getGroupActivity(item.group_id)).filter(
      (entry) => entry.activity_type === 'progress_watched',
    );
  await eventually(async () => expect(await told()).toHaveLength(1));
  expect(await ownProgress(item)).toMatchObject([{ watched: true }]);
});

test('the cards offer the episode that was unticked in the group', async () => {
  const { id, item, toggle } = await watchInGroup({ watched_episodes: ['S1E1'], watched_count: 1 });
  const shown = await openChecklist(item, false);
  await toggle(shown, 2);
  expect(await libraryRow(id)).toMatchObject({ up_next_season: 1, up_next_episode: 3 });
  await toggle(shown, 2, false);
  const before = {
    watched_episodes: ['S1E1'],
    last_watched_episode: 1,
    up_next_episode: 2,
    behind_count: 2,
  };
  expect(await libraryRow(id)).toMatchObject(before);
});

test('a tick on a series that another device has removed adds it again', async () => {
  const { id, item, toggle } = await watchInGroup({ watched_episodes: ['S1E1'], watched_count: 1 });
  const shown = await openChecklist(item, false);
  await removeLibraryRow(id);
  expect(await toggle(shown, 1, false)).toMatchObject({ keys: [] });
  const saved = await toggle(shown, 2);
  expect(saved).toMatchObject({ keys: ['S1E2'] });
  expect(await libraryRow(saved.rowId)).toMatchObject({ watched_episodes: ['S1E2'] });
});
