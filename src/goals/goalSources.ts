import type { MediaType } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import { literalRegex } from '@/core/backend/textSearch';
import { DAY_MS } from '@/core/values/calendarDay';

import type { CountedWatch, GoalSources } from './counting';
import {
  getSpecificMovieList,
  getSpecificShowList,
  specificShowUsesPerShowTargets,
  titleIds,
  type TitleSets,
} from './goalTitles';
import type { WeeklyGoal } from './goalTypes';

const WINDOW_ROWS = 400;
/** Chosen films and ranges of episodes also count what was watched before the goal began. */
const LOOK_BACK = { days: 90, limit: 200 };

const numericIds = ({ ids }: TitleSets) => [...ids].map(Number).filter(Number.isFinite);

/** Titles by which the log can be filtered: none if one of them is known by its name only. */
function filterIds(titles: { tmdb_id: number | null }[] | null): number[] {
  const ids = (titles ?? []).flatMap(({ tmdb_id }) => tmdb_id ?? []);
  return ids.length === titles?.length ? ids : [];
}

const ALL_COLUMNS = 'tmdb_id, media_type, title, season, episode, watched_at, minutes';
/** The log is read after every tick, so these goals read only what they are counted by. */
const COLUMNS = {
  episodes: 'tmdb_id, season, episode, watched_at',
  movies: 'media_type, watched_at',
  watch_time: 'media_type, watched_at, minutes',
};

type LogWindow = {
  since: string;
  /** Without it films and episodes share the limit. */
  mediaType?: MediaType;
  tmdbIds?: number[];
  limit?: number;
  columns?: string;
};

async function fetchRecentWatchLog(
  userId: string,
  { since, mediaType, tmdbIds, limit, columns }: LogWindow,
) {
  let request = supabase
    .from('watch_log')
    .select<string, CountedWatch>(columns ?? ALL_COLUMNS)
    .eq('user_id', userId)
    .gte('watched_at', since);
  if (mediaType) request = request.eq('media_type', mediaType);
  if (tmdbIds?.length) request = request.in('tmdb_id', tmdbIds);
  const { data } = await request
    .order('watched_at')
    .limit(limit ?? WINDOW_ROWS)
    .throwOnError();
  return data;
}

/** The goal's series by id, else by the first one's title. */
async function fetchWatchlistTvForGoal(userId: string, sets: TitleSets) {
  const series = () =>
    supabase
      .from('watchlist')
      .select('tmdb_id, title, watched_episodes')
      .eq('user_id', userId)
      .eq('media_type', 'tv');
  const ids = numericIds(sets);
  const byId = ids.length ? (await series().in('tmdb_id', ids).limit(20).throwOnError()).data : [];
  if (byId.length) return byId;
  const [title] = sets.titles;
  if (!title) return [];
  const byTitle = series().filter('title', 'imatch', `^${literalRegex(title)}$`);
  return (await byTitle.limit(10).throwOnError()).data;
}

async function fetchFinishedSeries(userId: string, since: string) {
  const { data } = await supabase
    .from('watchlist')
    .select('tmdb_id, title')
    .eq('user_id', userId)
    .eq('media_type', 'tv')
    .eq('status', 'completed')
    // Null for a running series that is only caught up.
    .not('completed_at', 'is', null)
    .gte('last_progress_at', since)
    .order('last_progress_at')
    .limit(WINDOW_ROWS);
  return data;
}

/** Reads what the goal is counted from. Rejects when a read fails that the count depends on. */
export async function fetchGoalSources(
  userId: string,
  goal: WeeklyGoal,
  now: Date,
): Promise<GoalSources> {
  const daysAgo = (days: number) => new Date(now.getTime() - days * DAY_MS).toISOString();
  const since = goal.createdAt ? new Date(goal.createdAt).toISOString() : daysAgo(7);
  const watched = (mediaType: MediaType, window: Partial<LogWindow> = {}) =>
    fetchRecentWatchLog(userId, { since, mediaType, ...window });
  const lookBack = { since: daysAgo(LOOK_BACK.days), limit: LOOK_BACK.limit };

  switch (goal.type) {
    case 'episodes':
      return { log: await watched('tv', { columns: COLUMNS.episodes }) };
    case 'movies':
      return { log: await watched('movie', { columns: COLUMNS.movies }) };
    case 'watch_time':
      return { log: await fetchRecentWatchLog(userId, { since, columns: COLUMNS.watch_time }) };
    case 'specific_movie': {
      const tmdbIds = filterIds(getSpecificMovieList(goal));
      return { log: await watched('movie', { ...lookBack, tmdbIds }) };
    }
    case 'specific_show': {
      const tmdbIds = filterIds(getSpecificShowList(goal));
      if (specificShowUsesPerShowTargets(goal)) return { log: await watched('tv', { tmdbIds }) };
      const series = await fetchWatchlistTvForGoal(userId, titleIds(goal.shows, goal.show));
      return { series, log: await watched('tv', { ...lookBack, tmdbIds }) };
    }
    case 'mixed': {
      if (!goal.subGoals) return { log: [] };
      const [films, episodes, finished] = await Promise.all([
        watched('movie', { tmdbIds: filterIds(goal.mixedMovies) }),
        watched('tv', { tmdbIds: filterIds(goal.mixedShows) }),
        fetchFinishedSeries(userId, since),
      ]);
      return { log: [...films, ...episodes], finished };
    }
    default:
      return { log: [] };
  }
}
