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
  const parse = (keys: string[] | null | undefined) =>
    (keys ?? []).flatMap((key) => parseEpisodeKey(key) ?? []);
  const rewatched = new Set(parse(row.rewatch_episodes).map(placeOf));
  return parse(row.watched_episodes)
    .filter((episode) => episode.season > 0 && !rewatched.has(placeOf(episode)))
    .sort((one, other) => placeOf(one) - placeOf(other));
}

/** The up next of a running rewatch pass, whatever the row stores; null outside one. */
export function rewatchUpNext(row: ProgressRow): EpisodePosition | null {
  if (row.status !== 'rewatching' || row.media_type !== 'tv') return null;
  return episodesLeftInPass(row)[0] ?? null;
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
