import {
  type EpisodePosition,
  furthestWatched,
  parseEpisodeKey,
  placeOf,
} from '@/catalog/episodeKeys';
import type { ProgressRow } from '@/tracking/libraryRow';
import { isBelowAired, upNextPlace, watchedCount } from '@/tracking/rowFields';

/** The episode that a tick of a row means: the stored up next, or one inferred from its backlog or pass. */
export type EffectiveUpNext = EpisodePosition & { name: string | null; inferred: boolean };

/** A series with aired episodes left and no stored up next. */
export function hasBacklogWithoutUpNext(row: ProgressRow): boolean {
  if (row.media_type !== 'tv' || upNextPlace(row)) return false;
  return (row.behind_count ?? 0) > 0 || ((row.aired_episodes ?? 0) > 0 && isBelowAired(row));
}

/** The furthest watched episode, as stored or else by the keys. */
export function lastWatchedEpisode(row: ProgressRow): EpisodePosition | null {
  const { last_watched_season: season, last_watched_episode: episode } = row;
  if (season && episode) return { season, episode };
  return furthestWatched(row.watched_episodes);
}

/** The watched episodes that the running rewatch pass has not reached yet, in order. */
export function episodesLeftInPass(row: ProgressRow): EpisodePosition[] {
  const rewatched = new Set(row.rewatch_episodes);
  return (row.watched_episodes ?? [])
    .flatMap((key) => (rewatched.has(key) ? [] : (parseEpisodeKey(key) ?? [])))
    .filter(({ season }) => season > 0)
    .sort((one, other) => placeOf(one) - placeOf(other));
}

/** Whether a rewatch pass is running and has episodes left. Asked of every row, it stops at the first. */
export function hasEpisodesLeftInPass(row: ProgressRow): boolean {
  if (row.status !== 'rewatching' || row.media_type !== 'tv') return false;
  const rewatched = new Set(row.rewatch_episodes);
  const isLeft = (key: string) => !rewatched.has(key) && Boolean(parseEpisodeKey(key)?.season);
  return row.watched_episodes?.some(isLeft) ?? false;
}

/** The up next of a running rewatch pass, whatever the row stores; null outside one. */
export function rewatchUpNext(row: ProgressRow): EpisodePosition | null {
  return hasEpisodesLeftInPass(row) ? (episodesLeftInPass(row)[0] ?? null) : null;
}

export function resolveEffectiveUpNext(row: ProgressRow): EffectiveUpNext | null {
  const { up_next_season: season, up_next_episode: episode } = row;
  const inPass = rewatchUpNext(row);
  if (inPass && (inPass.season !== season || inPass.episode !== episode)) {
    return { ...inPass, name: null, inferred: true };
  }
  if (season && episode) {
    return { season, episode, name: row.up_next_episode_name || null, inferred: false };
  }
  if (!hasBacklogWithoutUpNext(row)) return null;
  if (watchedCount(row) <= 0) return { season: 1, episode: 1, name: null, inferred: true };
  const last = lastWatchedEpisode(row);
  return last && { season: last.season, episode: last.episode + 1, name: null, inferred: true };
}

/** The row with its inferred up next filled in; the row itself when there is nothing to infer. */
export function withEffectiveUpNext<Row extends ProgressRow>(row: Row): Row {
  const upNext = resolveEffectiveUpNext(row);
  if (!upNext?.inferred) return row;
  return {
    ...row,
    up_next_season: upNext.season,
    up_next_episode: upNext.episode,
    up_next_episode_name: upNextPlace(row) ? null : (row.up_next_episode_name ?? null),
  };
}
