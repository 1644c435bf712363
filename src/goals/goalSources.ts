import { supabase } from '@/core/backend/supabase';
import { literalRegex } from '@/core/backend/textSearch';
import { DAY_MS } from '@/core/values/calendarDay';

import type { CountedWatch, GoalSources } from './counting';
import { specificShowUsesPerShowTargets, titleIds, type TitleSets } from './goalTitles';
import type { WeeklyGoal } from './goalTypes';

const WINDOW_ROWS = 400;
/** Chosen films and ranges of episodes also count what was watched before the goal began. */
const LOOK_BACK = { days: 90, limit: 200 };

const numericIds = ({ ids }: TitleSets) => [...ids].map(Number).filter(Number.isFinite);

const ALL_COLUMNS = 'tmdb_id, media_type, title, season, episode, watched_at, minutes';
/** The log is read after every tick, so these goals read only what they are counted by. */
const COLUMNS_BY_TYPE: Partial<Record<string, string>> = {
  // A film has neither season nor episode.
  episodes: 'tmdb_id, season, episode, watched_at',
  movies: 'media_type, watched_at',
  watch_time: 'media_type, watched_at, minutes',
};

type LogWindow = { since: string; tmdbIds?: number[]; limit?: number; columns?: string };

async function fetchRecentWatchLog(userId: string, { since, tmdbIds, limit, columns }: LogWindow) {
  let request = supabase
    .from('watch_log')
    .select<string, CountedWatch>(columns ?? ALL_COLUMNS)
    .eq('user_id', userId)
    .gte('watched_at', since);
  if (tmdbIds?.length) request = request.in('tmdb_id', tmdbIds);
  const { data } = await request
    .order('watched_at')
    .limit(limit ?? WINDOW_ROWS)
    .throwOnError();
  return data;
}

/** The goal's series by id, else by the first one's title; none when the reads fail. */
async function fetchWatchlistTvForGoal(userId: string, sets: TitleSets) {
  const series = () =>
    supabase
      .from('watchlist')
      .select('tmdb_id, title, watched_episodes')
      .eq('user_id', userId)
      .eq('media_type', 'tv');
  const ids = numericIds(sets);
  const byId = ids.length ? (await series().in('tmdb_id', ids).limit(20)).data : null;
  if (byId?.length) return byId;
  const [title] = sets.titles;
  if (!title) return [];
  return (
    (
      await series()
        .filter('title', 'imatch', `^${literalRegex(title)}$`)
        .limit(10)
    ).data ?? []
  );
}

async function fetchFinishedSeries(userId: string, since: string) {
  const { data } = await supabase
    .from('watchlist')
    .select('tmdb_id, title')
    .eq('user_id', userId)
    .eq('media_type', 'tv')
    .eq('status', 'completed')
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
  const lookBack = (tmdbIds: number[]) =>
    fetchRecentWatchLog(userId, {
      since: daysAgo(LOOK_BACK.days),
      limit: LOOK_BACK.limit,
      tmdbIds,
    });

  switch (goal.type) {
    case 'episodes':
    case 'movies':
    case 'watch_time':
      return {
        log: await fetchRecentWatchLog(userId, { since, columns: COLUMNS_BY_TYPE[goal.type] }),
      };
    case 'specific_movie':
      return { log: await lookBack(numericIds(titleIds(goal.movies, goal.movie))) };
    case 'specific_show': {
      const sets = titleIds(goal.shows, goal.show);
      if (specificShowUsesPerShowTargets(goal)) {
        return { log: await fetchRecentWatchLog(userId, { since, tmdbIds: numericIds(sets) }) };
      }
      const series = await fetchWatchlistTvForGoal(userId, sets);
      const tmdbIds = [...numericIds(sets), ...series.map((row) => row.tmdb_id)];
      return { series, log: await lookBack(tmdbIds).catch(() => []) };
    }
    case 'mixed': {
      if (!goal.subGoals) return { log: [] };
      const [log, finished] = await Promise.all([
        fetchRecentWatchLog(userId, { since }),
        fetchFinishedSeries(userId, since),
      ]);
      return { log, finished };
    }
    default:
      return { log: [] };
  }
}
