import { supabase } from '@/core/backend/supabase';
import { loadCatalogue } from '@/detail/catalogueState';
import { readRow } from '@/detail/rowWrites';
import { showDialog } from '@/platform/dialog';
import { addToLibrary as addRow, signInApp } from '@backend/testing/appMember';
import { eventually } from '@backend/testing/eventually';
import { keys } from '@backend/testing/firstSeason';
import { badRequest, interceptRequests } from '@backend/testing/requests';

import { confirmRemove, markMovieWatched, startWatchingLater } from './exploreActions';
import { addToLibrary } from './exploreRow';
import { createExplorePage, type ExplorePage, jumpStart, shownKeys } from './exploreState';
import { handleWatchedAll, jumpToEpisode, toggleEpisode, toggleWholeSeason } from './exploreTicks';

jest.mock('@/platform/dialog', () => ({ showDialog: jest.fn() }));

/** An anime of 24 episodes in one season, which AniList has in two parts of 12. */
const BRIGADE = { id: 9_000_027, media_type: 'tv', name: 'Sky Lantern Brigade' } as const;

beforeEach(signInApp);

async function open(result: Parameters<typeof createExplorePage>[0]): Promise<ExplorePage> {
  const page = createExplorePage(result);
  page.subscribe(() => {
    const question = page.get().watchDateQuestion;
    if (!question) return;
    page.set({ watchDateQuestion: null });
    question.answer({ mode: 'air_dates' });
  });
  await loadCatalogue(page);
  await readRow(page);
  return page;
}

const pressLast = () => jest.mocked(showDialog).mock.lastCall?.[2]?.at(-1)?.onPress?.();

async function stored() {
  return (await supabase.from('watchlist').select().maybeSingle().throwOnError()).data;
}

test('a split season is shown in parts and stored under its own numbers', async () => {
  const page = await open(BRIGADE);
  const [first, second] = page.get().seasons;
  expect([first?.episode_count, second?.episode_count]).toEqual([12, 12]);

  toggleEpisode(page, 1, 13);
  expect(await stored()).toBeNull();
  expect(jumpStart(page.get())).toEqual({ jumpInitialSeason: 2, jumpInitialEpisode: 13 });
  await startWatchingLater(page);
  expect(await stored()).toMatchObject({
    status: 'watching',
    watched_episodes: ['S1E13'],
    total_episodes: 24,
    first_air_date: null,
  });

  const showSeasons = jest.fn();
  expect(await jumpToEpisode(page, 2, 14, showSeasons)).toBe(true);
  expect(await stored()).toMatchObject({ watched_episodes: keys(14), up_next_episode: 15 });
  const clearing = toggleWholeSeason(page, first!);
  expect((await stored())?.watched_episodes).toEqual(keys(14));
  pressLast();
  await clearing;
  expect((await stored())?.watched_episodes).toEqual(['S1E13', 'S1E14']);
  await handleWatchedAll(page);
  expect(await stored()).toMatchObject({ status: 'completed', watched_count: 24 });
  expect(shownKeys(page.get())).toEqual(keys(24));
  // All but the one that was ticked before the title was added: nobody was asked when.
  const { count } = await supabase.from('watch_log').select('*', { count: 'exact', head: true });
  expect(count).toBe(23);
});

test('a film without a date is added, marked and taken back; a failed removal leaves it', async () => {
  const page = await open({ id: 8_000_001, media_type: 'movie', title: 'Film', release_date: '' });
  await markMovieWatched(page);
  expect(await stored()).toMatchObject({
    status: 'completed',
    total_episodes: 1,
    release_date: null,
  });
  await markMovieWatched(page);
  expect(await stored()).toMatchObject({ status: 'watching', watched_count: 0 });

  const remove = () => {
    const removing = confirmRemove(page);
    pressLast();
    return removing;
  };
  const restore = interceptRequests('DELETE', '/watchlist', badRequest);
  await remove();
  restore();
  expect(page.get().row.id).not.toBeNull();
  await remove();
  expect(page.get().row.id).toBeNull();
  expect(await stored()).toBeNull();
});

test('a second addition while one runs adds nothing', async () => {
  const page = await open(BRIGADE);
  const add = () => addToLibrary(page, { intentStatus: 'watching' });
  expect(await Promise.all([add(), add()])).toEqual([true, false]);
  expect(await stored()).toMatchObject({ status: 'watching' });
});

test('a tick made while the title is being added is stored', async () => {
  const page = await open(BRIGADE);
  const starting = startWatchingLater(page);
  toggleEpisode(page, 1, 1);
  await starting;
  await eventually(async () => expect((await stored())?.watched_episodes).toEqual(['S1E1']));
});

test('a rewatch pass that is broken off leaves the up next of the first viewing', async () => {
  const { id: tmdb_id, name: title } = BRIGADE;
  const first = { tmdb_id, title, watched_episodes: keys(5), watched_count: 5 };
  const pass = { rewatch_episodes: keys(1), up_next_season: 1, up_next_episode: 2 };
  await addRow(await signInApp(), { ...first, ...pass, status: 'rewatching' });
  await startWatchingLater(await open(BRIGADE));
  expect(await stored()).toMatchObject({ status: 'watching', up_next_episode: 6 });
});
