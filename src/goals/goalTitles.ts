import { episodePos, type EpisodePosition, placeOf } from '@/catalog/episodeKeys';
import type { MediaType } from '@/core/backend/database';

import type { GoalDraft, GoalPickerTitle, GoalShowEntry } from './goalTypes';

export const DEFAULT_EPISODE_TARGET = 5;

type Named = { tmdb_id?: number | string | null; title?: string | null };
export type TitleSets = { ids: Set<string>; titles: Set<string> };
export type GoalTitleRef = { tmdb_id: number; media_type: MediaType };

const listOrSingle = <Title>(list?: Title[] | null, single?: Title | null) =>
  list?.length ? list : single ? [single] : [];

export function getSpecificShowList(goal: GoalDraft | null): GoalShowEntry[] {
  return listOrSingle(goal?.shows, goal?.show);
}

export function getSpecificMovieList(goal: GoalDraft | null): GoalPickerTitle[] {
  return listOrSingle(goal?.movies, goal?.movie);
}

/** False for older show goals, which count a range of episodes. */
export function specificShowUsesPerShowTargets(goal: GoalDraft | null): boolean {
  return getSpecificShowList(goal).some((show) => show.episodeTarget != null);
}

export function normalizeSpecificShowEntry(
  entry: GoalShowEntry,
  defaultTarget = DEFAULT_EPISODE_TARGET,
) {
  return {
    ...entry,
    episodeTarget: Math.max(1, entry.episodeTarget || defaultTarget),
    current: Math.max(0, entry.current || 0),
  };
}

/** The episode target of a show that has none of its own. */
export function fallbackEpisodeTarget(goal: GoalDraft): number {
  return goal.episodeTarget || goal.target || DEFAULT_EPISODE_TARGET;
}

function sumSpecificShowTargets(shows: GoalShowEntry[] | null): number {
  return (shows ?? []).reduce((sum, show) => sum + Math.max(1, show.episodeTarget || 0), 0);
}

/** The fields of a goal with a target per show. */
export function perShowFields(shows: GoalShowEntry[]) {
  return {
    shows,
    show: shows[0] ?? null,
    target: sumSpecificShowTargets(shows),
    from: null,
    to: null,
    episodeTarget: null,
  } satisfies Partial<GoalDraft>;
}

export function sumShowProgress(shows: GoalShowEntry[]): number {
  return shows.reduce((sum, show) => sum + (show.current ?? 0), 0);
}

/** The film count if it was set higher than the length of its list; else 0, as it then follows that length. */
export function raisedTarget({ target, movies }: Pick<GoalDraft, 'target' | 'movies'>): number {
  return target > Math.max(movies?.length ?? 0, 1) ? target : 0;
}

/** Null for a range across seasons. */
function estimateRangeEpisodeCount(from: EpisodePosition | null, to: EpisodePosition | null) {
  if (!from || !to || from.season !== to.season) return null;
  return Math.max(1, to.episode - from.episode + 1);
}

/** The target of a show goal that counts a range. */
export function rangeTargets(goal: GoalDraft) {
  const episodeTarget = estimateRangeEpisodeCount(goal.from, goal.to) ?? goal.episodeTarget;
  return { episodeTarget, target: episodeTarget || goal.target };
}

export function isInEpisodeRange(
  { season, episode }: { season?: number | null; episode?: number | null },
  from: EpisodePosition | null,
  to: EpisodePosition | null,
): boolean {
  if (season == null || episode == null) return false;
  if (!from || !to) return true;
  const place = episodePos(season, episode);
  return place >= placeOf(from) && place <= placeOf(to);
}

const comparable = (title: Named['title']) => title?.trim().toLowerCase() ?? '';

export function titleIds(list: Named[] | null, extra?: Named | null): TitleSets {
  const all = [...(list ?? []), ...(extra ? [extra] : [])];
  return {
    ids: new Set(all.flatMap(({ tmdb_id }) => (tmdb_id == null ? [] : String(tmdb_id)))),
    titles: new Set(all.map(({ title }) => comparable(title)).filter(Boolean)),
  };
}

export function rowMatchesTitles(row: Named, { ids, titles }: TitleSets): boolean {
  return (row.tmdb_id != null && ids.has(String(row.tmdb_id))) || titles.has(comparable(row.title));
}

/** Like `rowMatchesTitles`, but sets that name nothing allow every row. */
export function isAllowedBy(row: Named, sets: TitleSets): boolean {
  return (!sets.ids.size && !sets.titles.size) || rowMatchesTitles(row, sets);
}

export function isSameTitle(one: Named, other: Named): boolean {
  return String(one.tmdb_id) === String(other.tmdb_id);
}

export function dedupeById<Title extends Named>(list: Title[] | null): Title[] {
  return (list ?? []).filter(
    (title, index, all) =>
      String(title.tmdb_id ?? null) !== 'null' &&
      all.findIndex((other) => isSameTitle(title, other)) === index,
  );
}

/** The titles that a goal of its type names. */
export function collectGoalTitleRefs(goal: GoalDraft | null): GoalTitleRef[] {
  const refs = (media_type: MediaType, list: Named[] | null, extra?: Named | null) =>
    [...titleIds(list, extra).ids]
      .map((id) => ({ tmdb_id: Number(id), media_type }))
      .filter(({ tmdb_id }) => Number.isFinite(tmdb_id) && tmdb_id > 0);
  switch (goal?.type) {
    case 'specific_show':
      return refs('tv', goal.shows, goal.show);
    case 'specific_movie':
      return refs('movie', goal.movies, goal.movie);
    case 'mixed':
      return [...refs('movie', goal.mixedMovies), ...refs('tv', goal.mixedShows)];
    default:
      return [];
  }
}
