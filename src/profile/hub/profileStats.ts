import { getLocalUserId } from '@/core/account/currentUser';
import { supabase } from '@/core/backend/supabase';
import { createInFlight } from '@/core/loading/memoryCache';
import { numberOf, recordOf } from '@/core/values/jsonValues';
import { repeatIfLost } from '@/core/writing/writeOrConfirm';
import { computeStreakDays, countActiveDays } from '@/tracking/watchLog/watchStatistics';

// Every function here throws the backend's error.

/** No screen uses this. @public */
export type LibraryCounts = Awaited<ReturnType<typeof getLibraryCounts>>;
/** No screen uses this. @public */
export type SocialCounts = Awaited<ReturnType<typeof getSocialCounts>>;
/** No screen uses this. @public */
export type FavoriteCounts = Awaited<ReturnType<typeof getFavoriteCounts>>;
export type FollowedEntityCounts = Awaited<ReturnType<typeof getFollowedEntityCounts>>;
export type WatchTimeStats = Awaited<ReturnType<typeof getWatchTimeStats>>;

export type ActivityStats = {
  streakDays: number;
  weeklyActiveDays: number;
  /** Active days out of seven, as a fraction. */
  weeklyGoalPct: number;
};

type FigureReader = (field: string) => number;

const STREAK_WINDOW_DAYS = 400;
const STREAK_PAGE_SIZE = 1000;
const STREAK_MAX_PAGES = 5;

/** The profile's parts are read together and share these requests. */
const shared = createInFlight<FigureReader>();

/** Figures of the signed-in user. */
function readFigures(
  name: 'get_my_counts' | 'get_my_profile_counts' | 'get_my_watch_stats',
  userId: string | null,
): Promise<FigureReader> {
  return shared(`${name}:${userId}`, async () => {
    // The client repeats only reads of tables.
    const { data } = await repeatIfLost(() => supabase.rpc(name).throwOnError());
    const row = recordOf(Array.isArray(data) ? data[0] : data);
    return (field) => numberOf(row[field]);
  });
}

export async function getLibraryCounts(userId: string) {
  const [figure, count] = await Promise.all([
    readFigures('get_my_profile_counts', userId),
    readFigures('get_my_counts', userId),
  ]);
  return {
    watchlistMovies: figure('watchlist_movies'),
    watchlistShows: figure('watchlist_shows'),
    ratings: figure('ratings'),
    reviews: count('reviews'),
    lists: count('lists'),
    playlists: count('playlists'),
    comments: count('comments'),
  };
}

export async function getSocialCounts(userId: string) {
  const count = await readFigures('get_my_counts', userId);
  return {
    following: count('following'),
    followers: count('followers'),
    comments: count('comments'),
  };
}

export async function getFavoriteCounts(userId: string) {
  const figure = await readFigures('get_my_profile_counts', userId);
  return { movies: figure('favorite_movies'), shows: figure('favorite_shows') };
}

export async function getFollowedEntityCounts(userId: string) {
  const count = await readFigures('get_my_counts', userId);
  return {
    actors: count('actors'),
    directors: count('directors'),
    studios: count('studios'),
    networks: count('networks'),
  };
}

/** Of the signed-in user. */
export async function getWatchTimeStats() {
  const figure = await readFigures('get_my_watch_stats', await getLocalUserId());
  return {
    totalEpisodesWatched: figure('total_episodes_watched'),
    moviesWatched: figure('movies_watched'),
    tvMinutes: figure('tv_minutes'),
    movieMinutes: figure('movie_minutes'),
    totalWatchMinutes: figure('tv_minutes') + figure('movie_minutes'),
    monthWatchMinutes: figure('month_watch_minutes'),
    completedGoalWeeks: figure('completed_goal_weeks'),
  };
}

/** The newest watches; the older pages are read only if the streak runs through the first. */
async function readRecentWatches(userId: string, now: Date) {
  const windowStart = new Date(now);
  windowStart.setDate(now.getDate() - STREAK_WINDOW_DAYS);
  async function readPage(page: number) {
    const { data } = await supabase
      .from('watch_log')
      .select('watched_at')
      .eq('user_id', userId)
      .gte('watched_at', windowStart.toISOString())
      .order('watched_at', { ascending: false })
      .range(page * STREAK_PAGE_SIZE, (page + 1) * STREAK_PAGE_SIZE - 1)
      .throwOnError();
    return data;
  }

  const newest = await readPage(0);
  const isBroken = computeStreakDays(newest, now) < countActiveDays(newest);
  if (isBroken || newest.length < STREAK_PAGE_SIZE) return newest;
  const older = Array.from({ length: STREAK_MAX_PAGES - 1 }, (_, index) => readPage(index + 1));
  return newest.concat(...(await Promise.all(older)));
}

/** The signed-in user's streak, and the active days since Sunday. */
export async function getActivityStats(now = new Date()): Promise<ActivityStats> {
  const userId = await getLocalUserId();
  const watches = userId ? await readRecentWatches(userId, now) : [];
  const sunday = new Date(now.getFullYear(), now.getMonth(), now.getDate() - now.getDay());
  const weeklyActiveDays = countActiveDays(
    watches.filter((watch) => Date.parse(watch.watched_at ?? '') >= sunday.getTime()),
  );
  return {
    streakDays: computeStreakDays(watches, now),
    weeklyActiveDays,
    weeklyGoalPct: weeklyActiveDays / 7,
  };
}
