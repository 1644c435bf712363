import { getEpoch } from '@/core/epochs';
import { supabase } from '@/core/supabase';
import { addToLibrary, signInApp } from '@backend/testing/appMember';

import { getWatchLogPage, logEpisodesWatched, unlogEpisode } from './watchLog';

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
