import {
  countWatched,
  type EpisodeKey,
  episodeKey,
  type EpisodePosition,
  furthestWatched,
  parseEpisodeKey,
  placeOf,
} from '@/catalog/episodeKeys';
import { localDatePlusDays } from '@/core/values/calendarDay';

import { displaySeasonKeyRange } from './displaySeasons';
import type { LibraryPatch, ProgressRow } from './libraryRow';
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

/** The keys that count for progress, in order. */
function episodesInOrder(keys: EpisodeKey[]): EpisodePosition[] {
  return keys
    .flatMap((key) => parseEpisodeKey(key) ?? [])
    .filter(({ season }) => season > 0)
    .sort((one, other) => placeOf(one) - placeOf(other));
}

/** Whether an episode before the last one is missing, as far as the episodes themselves tell. */
function hasGap(episodes: EpisodePosition[]): boolean {
  return episodes.some(({ season, episode }, index) => {
    const before = episodes[index - 1] ?? { season: 0, episode: 0 };
    return episode === 1
      ? season !== before.season + 1
      : season !== before.season || episode !== before.episode + 1;
  });
}

/** Whether each season of the first list begins where one of the second does. */
const beginsLike = (episodes: EpisodePosition[], others: EpisodePosition[]) =>
  episodes.every(({ episode }, index) => episode !== 1 || others[index]?.episode === 1);

/**
 * Whether the up next leaves a gap after watched episodes that have none. Then it can have newer numbers than they do,
 * after TMDB has merged seasons or split one.
 */
export function isUpNextRenumbered(
  row: ProgressRow,
  { season, episode }: EpisodePosition,
): boolean {
  const keys = row.watched_episodes ?? [];
  const watched = episodesInOrder(keys);
  const withUpNext = episodesInOrder([...keys, episodeKey(season, episode)]);
  return watched.length > 0 && !hasGap(watched) && hasGap(withUpNext);
}

/**
 * The keys as TMDB numbers them now, after it has merged seasons or split one: if none is missing, the watched
 * episodes are still the first ones. The next tick stores these keys, as beside one in old numbers the same episode
 * would count twice. So in doubt they stay: TMDB can also drop an episode, or lack the newest season for a day.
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
  if (!last || isListed(last.season, last.episode)) return keys;

  const watched = episodesInOrder(keys);
  // One without a date can be an announced season, of which TMDB lists the first episode.
  const dated = begun.filter(({ air_date }) => air_date);
  const listed = episodesInOrder(dated.flatMap(displaySeasonKeyRange));
  if (hasGap(watched) || listed.length < watched.length) return keys;
  const renumbered = listed.slice(0, watched.length);
  const following = listed[watched.length];

  // A merge lets no season begin where none did before.
  const isMerged =
    dated.every(({ season_number }) => season_number < last.season) &&
    beginsLike(renumbered, watched);
  // A split keeps the old beginnings. In the middle of a season, TMDB can also have dropped a watched episode.
  const isSplit =
    isListed(last.season, 1) &&
    beginsLike(watched, renumbered) &&
    (!following || following.episode === 1);
  if (!isMerged && !isSplit) return keys;
  const specials = keys.filter((key) => !countWatched([key]));
  return [...specials, ...renumbered.map(({ season, episode }) => episodeKey(season, episode))];
}

/** The columns of the last watched episode, where the keys have other numbers than the row has stored. */
export function renumberedLastWatched(row: ProgressRow, keys: EpisodeKey[]): LibraryPatch {
  const last = furthestWatched(keys);
  if (!last || !row.watched_episodes?.length || keys === row.watched_episodes) return {};
  return { last_watched_season: last.season, last_watched_episode: last.episode };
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
