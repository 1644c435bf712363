import type { NewRow } from '@/core/database';
import type { GroupItem } from '@/together/service/groupRecords';
import { updateLibraryRow } from '@/tracking/libraryWrites';
import { addToLibrary, libraryRow, signInApp } from '@backend/testing/appMember';
import { loseResponses } from '@backend/testing/requests';

import { type Checklist, openChecklist, saveToggle, type Series } from './checklist';

const ALL = ['S1E1', 'S1E2', 'S1E3'];
const series = {
  details: {
    status: 'Ended',
    number_of_episodes: 3,
    seasons: [{ season_number: 1, episode_count: 3 }],
  },
  episodesBySeason: {},
} as Series;

async function watchInGroup(columns: Partial<NewRow<'watchlist'>>) {
  const row = await addToLibrary(await signInApp(), { total_episodes: 3, ...columns });
  const item = { tmdb_id: row.tmdb_id, media_type: 'tv' } as GroupItem;
  const toggle = (shown: Checklist, episode_number: number, adding = true) =>
    saveToggle(item, shown, { episode: { season_number: 1, episode_number }, adding }, series);
  return { id: row.id, item, toggle };
}

test('quick ticks keep each other and a tick made elsewhere, and coming back starts no pass', async () => {
  const { id, item, toggle } = await watchInGroup({});
  const shown = await openChecklist(item, false);
  await updateLibraryRow(id, { watched_episodes: ['S01E01'], watched_count: 1 });
  void toggle(shown, 2);
  void toggle(shown, 3);
  expect(await openChecklist(item, true)).toMatchObject({ mode: 'watching', keys: ALL });
  expect(await libraryRow(id)).toMatchObject({ status: 'completed', watched_count: 3 });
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
