import {
  getCachedTvRecord,
  getSeasonEpisodes,
  getTvShowDetails,
  getTvShowRecord,
} from '@/catalog/tmdb';
import type { NewRow } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import { getEpoch } from '@/core/loading/epochs';
import { checkAllSeason, toggleEpisode } from '@/detail/show/ticks';
import { createTitlePage, type TitlePageStore } from '@/detail/show/titleState';
import { markMovieWatched, startRewatching } from '@/detail/show/trackingActions';
import { persistWatchlistProgress } from '@/episodes/page/episodeProgress';
import { getActiveGoal } from '@/goals/activeGoal';
import { buildDraft } from '@/goals/drafts';
import { createGoal } from '@/goals/goalEditing';
import { markFilmWatched, type UndoTick } from '@/movies/library/filmTick';
import { getGroupActivity } from '@/together/service/activity';
import { createGroup } from '@/together/service/groups';
import { addGroupItem, setCurrentlyWatching } from '@/together/service/items';
import type { LibraryRow } from '@/tracking/libraryRow';
import { markUpNextWatched } from '@/tracking/ticks/episodeTick';
import { checkUpNextFromWidget } from '@/widget/snapshot';
import { addToLibrary, libraryRow, signInApp } from '@backend/testing/appMember';
import { keys } from '@backend/testing/firstSeason';
import { interceptRequests, loseResponses, refusedWrite } from '@backend/testing/requests';
import { ignoreWarnings } from '@backend/testing/warnings';

jest.mock('@/catalog/tmdb');
jest.mock('@/platform/dialog', () => ({ showDialog: jest.fn() }));
jest.mock('@/platform/notifications', () => ({ hasNotifications: false }));

const season = { season_number: 1, episode_count: 6, air_date: '2024-05-01' };
const episodes = keys(6).map((_key, index) => ({
  season_number: 1,
  episode_number: index + 1,
  air_date: '2024-05-01',
}));
const details = { id: 1, status: 'Ended', seasons: [season] };
let userId: string;

beforeEach(async () => {
  ignoreWarnings('[progress]');
  userId = await signInApp();
  jest.mocked(getTvShowDetails).mockResolvedValue(details);
  jest.mocked(getTvShowRecord).mockResolvedValue(details);
  jest.mocked(getCachedTvRecord).mockReturnValue(details);
  jest.mocked(getSeasonEpisodes).mockResolvedValue(episodes);
});

const add = (columns: Partial<NewRow<'watchlist'>>) =>
  addToLibrary(userId, {
    watched_count: 3,
    last_watched_season: 1,
    last_watched_episode: 3,
    up_next_season: 1,
    up_next_episode: 4,
    aired_episodes: 6,
    total_episodes: 6,
    last_progress_at: new Date().toISOString(),
    ...columns,
  });
const watching = () => add({ watched_episodes: keys(3) });
const film = () => addToLibrary(userId, { media_type: 'movie', status: 'planned' });

async function ticked() {
  const row = await watching();
  await onCard(row);
  return libraryRow(row.id);
}

async function seenFilm() {
  const { id } = await film();
  undo = (await markFilmWatched(id, {}))!;
  return libraryRow(id);
}

const onCard = async (row: LibraryRow) => (await markUpNextWatched(row)).enriched;
const onWidget = async ({ id }: LibraryRow) => {
  const tick = await checkUpNextFromWidget(id, 'S01 | E04');
  if (tick) await tick.enriched;
};
const onEpisodePage = (isWatched: boolean) => (item: LibraryRow) =>
  persistWatchlistProgress(
    { item, seasonNumber: 1, episode: episodes[3]! },
    { isWatched, isRewatch: false, rowId: item.id },
  );

/** On a title page that shows this row, to a user who answers the date question at once. */
const onTitlePage = (tap: (page: TitlePageStore) => unknown) => async (row: LibraryRow) => {
  const page = createTitlePage(row);
  page.set({ details, seasons: [season], isLoading: false });
  page.subscribe(() => {
    const question = page.get().watchDateQuestion;
    if (question) page.set({ watchDateQuestion: null });
    question?.answer({});
  });
  await tap(page);
  await new Promise((resolve) => setTimeout(resolve, 0));
  await page.enqueue(async () => {});
};

let undo: UndoTick;

/** A group that watches the title, and how its log tells the member's progress. */
async function startGroup({ tmdb_id, media_type }: LibraryRow) {
  const { id } = await createGroup({ name: 'Sofa' });
  const title = { tmdbId: tmdb_id, mediaType: media_type, title: 'Ferry' };
  await setCurrentlyWatching(id, (await addGroupItem(id, title)).id);
  return async () =>
    (await getGroupActivity(id)).flatMap(({ activity_type: type, metadata }) =>
      type.startsWith('progress_') ? `${type.slice(9)} ${metadata.episode_number}` : [],
    );
}

async function figures({ id, media_type }: LibraryRow) {
  const row = await libraryRow(id);
  const ticks = row.status === 'rewatching' ? row.rewatch_episodes : row.watched_episodes;
  const { data: log } = await supabase.from('watch_log').select('id').eq('watchlist_id', id);
  const type = media_type === 'tv' ? 'episode_watched' : 'movie_watched';
  const { data: awards } = await supabase.from('xp_events').select('id').eq('event_type', type);
  const goal = await getActiveGoal({ reconcile: true });
  return [ticks.length + row.rewatch_count, log?.length, goal?.current, awards?.length];
}

// The ticks on the row, the watches in the log and in the weekly goal, the awards, and what a group hears.
test.each([
  ['on a card', watching, onCard, [4, 1, 1, 1], 'watched 4'],
  ['on a widget', watching, onWidget, [4, 1, 1, 1], 'watched 4'],
  ['of a series with a mere count', () => add({}), onCard, [4, 1, 1, 1], 'watched 4'],
  [
    'in a rewatch pass',
    () => add({ watched_episodes: keys(3), status: 'rewatching' }),
    onCard,
    [1, 1, 1, 0],
    'watched 1',
  ],
  ['on the page of an episode', watching, onEpisodePage(true), [4, 1, 1, 1], 'watched 4'],
  ['taken back there', ticked, onEpisodePage(false), [3, 0, 0, 1], 'unwatched 3'],
  [
    'of a whole season',
    watching,
    onTitlePage((page) => checkAllSeason(page, season)),
    [6, 3, 3, 3],
    'watched 6',
  ],
  [
    'taken back on the page of its title',
    ticked,
    onTitlePage((page) => toggleEpisode(page, 1, 4)),
    [3, 0, 0, 1],
    'unwatched 3',
  ],
  [
    'of a film',
    film,
    async ({ id }: LibraryRow) => markFilmWatched(id, {}),
    [1, 1, 1, 1],
    'watched null',
  ],
  ['of a film that is undone', seenFilm, () => undo(), [0, 0, 0, 1], 'unwatched null'],
  ['of a film on its page', film, onTitlePage(markMovieWatched), [1, 1, 1, 1], 'watched null'],
  [
    'of a film seen again, before the goal and since',
    seenFilm,
    onTitlePage(startRewatching),
    [2, 2, 1, 1],
    'watched null',
  ],
])('a tick %s counts once or not at all', async (_name, addRow, tap, counted, told) => {
  const row = await addRow();
  const heard = await startGroup(row);
  const type = row.media_type === 'tv' ? 'episodes' : 'movies';
  await createGoal({ ...buildDraft({ type }), target: 100 });
  const before = await figures(row);
  const tapWhile = async (restore: () => void) => {
    await tap(row).catch(() => {});
    restore();
  };
  await tapWhile(interceptRequests('PATCH', '/watchlist', refusedWrite));
  expect(await figures(row)).toEqual(before);
  expect(await heard()).toEqual([]);

  const seen = [getEpoch('watchlist'), getEpoch('watchLog')];
  await tapWhile(loseResponses('PATCH', '/watchlist', { later: 'fail' }));
  // So the screens will read what was stored.
  expect(getEpoch('watchlist')).toBeGreaterThan(seen[0]!);
  expect(getEpoch('watchLog')).toBeGreaterThan(seen[1]!);
  expect(await figures(row)).toEqual(counted);
  await tap(row);
  expect(await figures(row)).toEqual(counted);
  expect(await heard()).toEqual([told]);
});

const SCREENS = [
  ['a card', onCard],
  ['the page of an episode', onEpisodePage(true)],
  ['the page of its title', onTitlePage((page) => toggleEpisode(page, 1, 4))],
] as const;

test.each(SCREENS)('the last tick of an ended series finishes it: on %s', async (_screen, tap) => {
  // As added by the plan button, which stores no catalogue data, and ticked before the app has read any.
  jest.mocked(getCachedTvRecord).mockReturnValue(null);
  const watched_episodes = keys(6).filter((key) => key !== 'S1E4');
  const row = await add({ watched_episodes, watched_count: 5 });
  await tap(row);
  expect((await libraryRow(row.id)).completed_at).not.toBeNull();
  const finished = supabase.from('xp_events').select('xp').eq('event_type', 'show_completed');
  expect((await finished).data).toEqual([{ xp: 50 }]);
});

test.each(SCREENS)(
  'a tick goes on after seasons that TMDB has merged: on %s',
  async (_screen, tap) => {
    const row = await add({ watched_episodes: ['S0E1', 'S1E1', 'S2E1', 'S2E2'] });
    await tap(row);
    expect(await libraryRow(row.id)).toMatchObject({
      watched_episodes: ['S0E1', ...keys(4)],
      up_next_episode: 5,
    });
  },
);
