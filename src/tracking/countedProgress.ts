import {
  countWatched,
  type EpisodeKey,
  episodeKey,
  type EpisodePosition,
  furthestWatched,
  parseEpisodeKey,
} from '@/catalog/episodeKeys';
import { localDatePlusDays } from '@/core/values/calendarDay';

import { displaySeasonKeyRange } from './displaySeasons';
import type { ProgressRow } from './libraryRow';
import { resolveEffectiveUpNext } from './progress/effectiveUpNext';
import { regularSeasons, type SeasonFacts } from './showFacts';

/** Whether a series row counts watched episodes without naming any, as some imports leave it. */
export function hasCountWithoutKeys(row: ProgressRow): boolean {
  return (row.watched_count ?? 0) > 0 && !row.watched_episodes?.length;
}

/**
 * The keys that such a count stands for: the episodes before the up next, when they number exactly the
 * count. Null when that can't be told. Without seasons only an up next in season 1 can.
 */
export function keysFromCount(
  row: ProgressRow,
  seasons?: SeasonFacts[] | null,
  upNext: EpisodePosition | null = resolveEffectiveUpNext(row),
): EpisodeKey[] | null {
  if (!upNext) return null;
  const firstEpisodes = (season: number, length: number) =>
    Array.from({ length }, (_, index) => episodeKey(season, index + 1));
  const earlier = regularSeasons(seasons).filter((season) => season.season_number < upNext.season);
  if (upNext.season > 1 && !earlier.length) return null;
  const keys = [
    ...earlier.flatMap((season) => firstEpisodes(season.season_number, season.episode_count ?? 0)),
    ...firstEpisodes(upNext.season, upNext.episode - 1),
  ];
  return countWatched(keys) === row.watched_count ? keys : null;
}

/**
 * A row's keys, in TMDB's present numbers. A bare count stands for those of `keysFromCount`, or else for the first
 * episodes.
 */
export function keysOrAssumed(
  row: ProgressRow,
  seasons: SeasonFacts[] | null | undefined,
  shownSeasons = seasons,
): EpisodeKey[] {
  if (!hasCountWithoutKeys(row)) return renumberedKeys(row, seasons);
  return (
    keysFromCount(row, seasons) ??
    regularSeasons(shownSeasons)
      .flatMap(displaySeasonKeyRange)
      .slice(0, row.watched_count ?? 0)
  );
}

/** Whether each watched episode follows another watched one, back to the first. */
function isWithoutGaps(keys: EpisodeKey[]): boolean {
  const watched = new Set(keys);
  return keys.every((key) => {
    const { season = 0, episode = 0 } = parseEpisodeKey(key) ?? {};
    if (season === 0 || (season === 1 && episode === 1)) return true;
    return watched.has(episode > 1 ? episodeKey(season, episode - 1) : episodeKey(season - 1, 1));
  });
}

/**
 * The keys as TMDB numbers them now, after it has merged seasons or split one. If none is missing, the watched
 * episodes are still the first ones. A season that has lost an episode, or does not list the newest yet, renumbers no
 * other. Whatever adds a tick starts from these keys: beside one in old numbers, the same episode would count twice.
 */
export function renumberedKeys(
  row: ProgressRow,
  seasons: SeasonFacts[] | null | undefined,
): EpisodeKey[] {
  const keys = row.watched_episodes ?? [];
  // An episode can be out hours before its date.
  const dayAfter = localDatePlusDays(1, new Date(row.last_progress_at ?? Date.now()));
  const begun = regularSeasons(seasons).filter(({ air_date }) => (air_date ?? '') <= dayAfter);
  const isListed = (season: number, episode: number) =>
    begun.some((one) => one.season_number === season && episode <= (one.episode_count ?? 0));
  const last = furthestWatched(keys);
  if (!last || isListed(last.season, last.episode) || !isWithoutGaps(keys)) return keys;

  const renumbered = begun.flatMap(displaySeasonKeyRange).slice(0, countWatched(keys));
  const end = furthestWatched(renumbered);
  if (!end || countWatched(renumbered) < countWatched(keys)) return keys;
  const isMerged = begun.every(({ season_number }) => season_number < last.season);
  const isSplit =
    isListed(last.season, 1) && end.season > last.season && !isListed(end.season, end.episode + 1);
  const specials = keys.filter((key) => !countWatched([key]));
  return isMerged || isSplit ? [...specials, ...renumbered] : keys;
}

/**
 * The keys from which a row's up next and backlog can be worked out. A bare count stands for the episodes
 * before the up next, or, without one, for the first episodes. Null when the seasons don't bear that out.
 * The up next of a running rewatch pass says nothing about the first viewing.
 */
export function keysForProgress(
  row: ProgressRow,
  seasons: SeasonFacts[] | null | undefined,
): EpisodeKey[] | null {
  if (!hasCountWithoutKeys(row)) return renumberedKeys(row, seasons);
  const upNext = resolveEffectiveUpNext(row);
  if (upNext || row.status === 'rewatching') return keysFromCount(row, seasons, upNext);
  const keys = keysOrAssumed(row, seasons);
  return countWatched(keys) === row.watched_count ? keys : null;
}
