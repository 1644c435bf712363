import { getTvShowRecord } from '@/catalog/tmdb';
import { supabase } from '@/core/backend/supabase';
import { getEpoch } from '@/core/loading/epochs';
import { addLibraryRow, updateLibraryRow } from '@/tracking/libraryWrites';
import { changeProgress } from '@/tracking/progressWrites';
import { markUpNextWatched } from '@/tracking/ticks/episodeTick';
import { addToLibrary, libraryRow, signInApp } from '@backend/testing/appMember';

import { getWatchLogPage, watchLogChanges, logEpisodesWatched, unlogEpisode } from './watchLog';

const entry = (episode: number, air_date?: string) => ({
  season: 1,
  episode,
  name: `Episode ${episode}`,
  air_date,
});
const film = { season: null, episode: null };

/** The log as its page shows it, newest first. */
const page = async (...range: Parameters<typeof getWatchLogPage>) =>
  (await getWatchLogPage(...range)).map(
    ({ episode, is_rewatch }) => `${episode ?? 'film'}${is_rewatch ? ' again' : ''}`,
  );

test('watches are logged, paged and taken back one by one', async () => {
  const userId = await signInApp();
  const show = await addToLibrary(userId, { episode_runtime: 41.6 });
  const movie = await addToLibrary(userId, { media_type: 'movie', runtime: 0 });

  await logEpisodesWatched(show, [entry(1), entry(2, '2024-05-01')], { mode: 'air_dates' });
  await logEpisodesWatched(show, [entry(2)]);
  await logEpisodesWatched(show, [entry(2)], { isRewatch: true });
  await logEpisodesWatched(movie, [film]);
  // The one without a date comes last.
  expect(await page()).toEqual(['film', '2 again', '2', '2', '1']);
  expect(await page(1, 2, 'tv')).toEqual(['2', '2']);
  const { data } = await supabase.from('watch_log').select('minutes').order('minutes');
  expect(data?.map(({ minutes }) => minutes)).toEqual([42, 42, 42, 42, null]);

  const epoch = getEpoch('watchLog');
  await unlogEpisode(show.id, 1, 2);
  expect(await page()).toEqual(['film', '2 again', '1']);
  await unlogEpisode(show.id, 1, 2, show, { isRewatch: true });
  await unlogEpisode(movie.id, null, null);
  expect(await page()).toEqual(['1']);
  expect(getEpoch('watchLog')).toBe(epoch + 3);

  await supabase.auth.signOut();
  await logEpisodesWatched(show, [entry(3)]);
  expect(await getWatchLogPage()).toEqual([]);
});

test('a watch lasts as long as its episode, or else as episodes of the series usually do', async () => {
  const userId = await signInApp();
  // A series of four episodes, the last one of them longer.
  const tmdb_id = 9000017;
  const details = await getTvShowRecord(tmdb_id);
  const finale = details.last_episode_to_air?.runtime;
  let row = await addToLibrary(userId, { tmdb_id, up_next_season: 1, up_next_episode: 1 });
  for (let episode = 1; episode <= 4; episode += 1) {
    const { updated, enriched } = await markUpNextWatched(row);
    row = { ...row, ...updated, ...(await enriched) };
  }
  const { data } = await supabase.from('watch_log').select('minutes').order('episode');
  const usual = details.episode_run_time?.[0];
  expect(data?.map(({ minutes }) => minutes)).toEqual([usual, usual, usual, finale]);
  expect(finale).toBeGreaterThan(usual!);
});

test('an untick keeps the watches of earlier times that the title was tracked', async () => {
  const userId = await signInApp();
  const columns = { tmdb_id: 5_000, is_favorite: true } as const;
  const [first, again] = [await addToLibrary(userId, columns), { isRewatch: true }];
  await logEpisodesWatched(first, [entry(1)]);
  await supabase.from('watchlist').delete().eq('id', first.id);

  // Added again, and then reset as a favourite.
  const show = await addToLibrary(userId, columns);
  await logEpisodesWatched(show, [entry(1)]);
  await unlogEpisode(show.id, 1, 1, show);
  expect(await page()).toEqual(['1']);
  await logEpisodesWatched(show, [entry(1)]);
  await updateLibraryRow(show.id, { status: null });
  await updateLibraryRow(show.id, { status: 'rewatching' });
  await logEpisodesWatched(show, [entry(1)]);
  await unlogEpisode(show.id, 1, 1, show);
  expect(await page()).toEqual(['1', '1']);

  await logEpisodesWatched(show, [entry(1)], again);
  await updateLibraryRow(show.id, { status: 'watching' });
  await updateLibraryRow(show.id, { status: 'rewatching' });
  await logEpisodesWatched(show, [entry(1)], again);
  await unlogEpisode(show.id, 1, 1, show, again);
  expect((await page()).sort()).toEqual(['1', '1', '1 again']);
});

test('taking back a film that was planned again keeps its earlier watch', async () => {
  const seen = await addToLibrary(await signInApp(), { media_type: 'movie', status: 'completed' });
  await logEpisodesWatched(seen, [film]);
  await updateLibraryRow(seen.id, { status: 'planned' });
  const tick = { status: 'completed', watched_count: 1 } as const;
  await updateLibraryRow(seen.id, { ...tick, ...watchLogChanges(seen, { added: [film] }) });
  expect(await page()).toEqual(['film', 'film']);
  await unlogEpisode(seen.id, null, null, seen);
  expect(await page()).toEqual(['film']);
});

test('ticks and their watches are stored both or neither, and leave nothing on the row', async () => {
  const user_id = await signInApp();
  const title = { user_id, tmdb_id: 7_000, media_type: 'tv', title: 'Night Ferry' } as const;
  const first = { watched_episodes: ['S1E1'], ...watchLogChanges({}, { added: [entry(1)] }) };
  const { row } = await addLibraryRow({ ...title, ...first });
  // Another device was quicker.
  expect(await addLibraryRow({ ...title, ...first })).toMatchObject({ duplicate: true });
  expect(await page()).toEqual(['1']);

  const change = { added: [entry(2)], removed: [entry(1)] };
  await changeProgress(row.id, (stored) => ({
    watched_episodes: ['S1E2'],
    ...watchLogChanges(stored, change),
  }));
  expect(await page()).toEqual(['2']);
  expect(await libraryRow(row.id)).toMatchObject({
    watched_episodes: ['S1E2'],
    watch_log_changes: null,
  });

  const refused = { watched_episodes: [], ...watchLogChanges(row, { added: [entry(1e10)] }) };
  await expect(updateLibraryRow(row.id, refused)).rejects.toBeDefined();
  expect(await page()).toEqual(['2']);
  expect((await libraryRow(row.id)).watched_episodes).toEqual(['S1E2']);
});
