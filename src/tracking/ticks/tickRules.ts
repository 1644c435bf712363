import {
  countWatched,
  type EpisodeKey,
  episodeKey,
  episodePos,
  type EpisodePosition,
  furthestWatched,
  parseEpisodeKey,
  watchedKeyIncludes,
} from '@/catalog/episodeKeys';
import type { TmdbTitleDetails } from '@/catalog/tmdbRecords';
import { hasCountWithoutKeys, keysFromCount, renumberedKeys } from '@/tracking/countedProgress';
import { changeKeys, changeOfKey, type KeyChange } from '@/tracking/keyChange';
import {
  finishedRewatchUpdate,
  type LibraryPatch,
  type LibraryRow,
  type LibraryTvRow,
} from '@/tracking/libraryRow';
import {
  applyAirSchedule,
  findNextUnairedAfterUpNext,
  keepStoredSchedule,
} from '@/tracking/progress/airSchedule';
import { episodesLeftInPass } from '@/tracking/progress/effectiveUpNext';
import {
  computeAiredStats,
  computeUpNextRemaining,
  statusAfterTvProgress,
} from '@/tracking/progress/statusRules';
import { lastWatchedPlace, upNextPlace } from '@/tracking/rowFields';
import { seriesFields } from '@/tracking/seriesFields';
import { countEpisodes, type EpisodeFacts, regularSeasons } from '@/tracking/showFacts';
import { firstEpisodeFrom, resolveUpNextEpisode, type UpNextEpisode } from '@/tracking/upNext';

export type Ticked = EpisodePosition & { name: string | null };

function withKey(keys: EpisodeKey[] | null, { season, episode }: EpisodePosition): EpisodeKey[] {
  const key = episodeKey(season, episode);
  return keys?.includes(key) ? keys : changeKeys(keys, changeOfKey(key, true));
}

/** A film, or a series of which no episode can be named: adds one to the count. */
export function countOneMore(row: LibraryRow, now: Date) {
  const total = row.total_episodes || Infinity;
  const count = Math.min((row.watched_count ?? 0) + 1, total);
  return {
    watched_count: count,
    status: count >= total ? 'completed' : 'watching',
    last_progress_at: now.toISOString(),
  } satisfies LibraryPatch;
}

/** Whether the stored row already holds this tick. */
export function isTickStored(
  row: LibraryRow,
  { season, episode }: EpisodePosition,
  isRewatch: boolean,
) {
  if (isRewatch) return watchedKeyIncludes(row.rewatch_episodes, season, episode);
  return hasCountWithoutKeys(row)
    ? lastWatchedPlace(row) >= episodePos(season, episode) &&
        upNextPlace(row) !== episodePos(season, episode)
    : watchedKeyIncludes(row.watched_episodes, season, episode);
}

/** The next episode number of the same season that is not among the keys; it may not exist. */
function countOn({ season, episode }: EpisodePosition, keys: EpisodeKey[]): UpNextEpisode {
  let following = episode + 1;
  while (watchedKeyIncludes(keys, season, following)) following += 1;
  return { season, episode: following, name: null, air_date: null };
}

export type PassRow = Partial<Pick<LibraryRow, 'watched_episodes' | 'first_watched_in_pass'>>;

/**
 * Whether an episode ticked inside the running rewatch pass had not been watched before it. A bare count
 * doesn't tell: there every tick is a rewatch.
 */
export function isFirstWatch(row: PassRow, season: number | null, episode: number | null): boolean {
  const { watched_episodes: watched, first_watched_in_pass: added } = row;
  if (!watched?.length || season === null || episode === null) return false;
  return (
    watchedKeyIncludes(added, season, episode) || !watchedKeyIncludes(watched, season, episode)
  );
}

/** The ticks of a rewatch pass. A first watch stands in both lists, until it is unticked in the same pass. */
export function passTicks(row: LibraryRow, change: KeyChange) {
  const rewatch_episodes = changeKeys(row.rewatch_episodes, change);
  const isFirst = (key: EpisodeKey) => {
    const episode = parseEpisodeKey(key);
    return episode !== null && isFirstWatch(row, episode.season, episode.episode);
  };
  const first = { add: change.add.filter(isFirst), remove: change.remove.filter(isFirst) };
  if (!first.add.length && !first.remove.length) return { rewatch_episodes };
  const watched_episodes = changeKeys(row.watched_episodes, first);
  return {
    rewatch_episodes,
    watched_episodes,
    watched_count: countWatched(watched_episodes),
    first_watched_in_pass: changeKeys(row.first_watched_in_pass, first),
    ...lastWatchedColumns(row, watched_episodes),
  } satisfies LibraryPatch;
}

/** A tick inside a rewatch pass; it closes the pass once every watched episode was seen again. */
export function rewatchTick(row: LibraryRow, ticked: EpisodePosition, now: Date): LibraryPatch {
  const ticks = passTicks(row, changeOfKey(episodeKey(ticked.season, ticked.episode), true));
  const rewatched = ticks.rewatch_episodes;
  const hasKeys = Boolean(row.watched_episodes?.length);
  const left = episodesLeftInPass({ ...row, ...ticks });
  const total = row.total_episodes ?? 0;
  const isFinished = hasKeys ? !left.length : total > 0 && countWatched(rewatched) >= total;
  if (isFinished) return { ...ticks, ...finishedRewatchUpdate(row.rewatch_count, now) };
  const next = left[0] ?? countOn(ticked, rewatched);
  return {
    ...ticks,
    last_progress_at: now.toISOString(),
    status: 'rewatching',
    up_next_season: next.season,
    up_next_episode: next.episode,
    up_next_episode_name: null,
    up_next_remaining: hasKeys ? left.length - 1 : null,
  };
}

type ProgressFigures = {
  total: number | null;
  aired: number | null;
  behind: number | null;
  next: UpNextEpisode | null;
};

/** A row's figures after a tick by its stored counts alone, until the catalogue is asked. */
function figuresFromCounts(
  row: LibraryRow,
  count: number,
  following: UpNextEpisode | null,
  isNew: boolean,
): ProgressFigures {
  const { total_episodes: total, aired_episodes: aired, behind_count: behind } = row;
  const isCaughtUp = aired !== null && aired > 0 && aired <= count;
  return {
    total,
    aired,
    behind: behind !== null && behind > 0 && isNew ? behind - 1 : behind,
    next: isCaughtUp ? null : following,
  };
}

/** The counts, the status and the up next that follow from the watched episodes. */
function progressColumns(count: number, { total, aired, behind, next }: ProgressFigures) {
  return {
    watched_count: count,
    status: statusAfterTvProgress({
      nextCount: count,
      realTotal: total,
      airedTotal: aired,
      hasNextEp: next !== null,
    }),
    total_episodes: total,
    up_next_season: next?.season ?? null,
    up_next_episode: next?.episode ?? null,
    up_next_episode_name: next?.name ?? null,
    up_next_remaining: next && computeUpNextRemaining(aired, count, total),
    // Unknown values stay as stored.
    ...(aired !== null && { aired_episodes: aired }),
    ...(behind !== null && { behind_count: behind }),
  } satisfies LibraryPatch;
}

export function asRecord({ season, episode, name, air_date }: Ticked & Partial<UpNextEpisode>) {
  return { air_date, season_number: season, episode_number: episode, name };
}

function recordOf(loaded: EpisodeFacts[], position: EpisodePosition | null) {
  return loaded.find(
    ({ season_number: season, episode_number: episode }) =>
      position && season === position.season && episode === position.episode,
  );
}

/** The furthest watched episode, named by a loaded episode or the row before the change. */
export function lastWatchedColumns(
  row: Partial<LibraryRow>,
  keys: EpisodeKey[],
  loaded: EpisodeFacts[] = [],
) {
  const last = furthestWatched(keys);
  const isStored =
    last?.season === row.last_watched_season && last?.episode === row.last_watched_episode;
  return {
    last_watched_season: last?.season ?? null,
    last_watched_episode: last?.episode ?? null,
    last_watched_episode_name:
      recordOf(loaded, last)?.name || (isStored && row.last_watched_episode_name) || null,
  } satisfies LibraryPatch;
}

/**
 * All that follows from a series' watched episodes, after a tick or an untick on any screen: counts, status,
 * last watched episode, up next and air schedule. Loaded episodes add the names and hours that the details
 * lack. For a series that is only started, use `attachUpNextFromProgress`, which keeps the status.
 */
export function progressFromDetails(
  row: Partial<LibraryRow>,
  keys: EpisodeKey[],
  details: TmdbTitleDetails,
  now: Date,
  loaded: EpisodeFacts[] = [],
): LibraryPatch {
  const seasons = regularSeasons(details.seasons);
  const { airedTotal: aired, behindCount: behind } = computeAiredStats(details, seasons, keys);
  const total = countEpisodes(seasons) || (row.total_episodes ?? null);
  const next = resolveUpNextEpisode(seasons, keys, details);
  const patch: LibraryPatch = {
    // By its status the database tells a finished series from one that the member is caught up with.
    ...seriesFields(details),
    ...progressColumns(countWatched(keys), { total, aired, behind, next }),
    ...lastWatchedColumns(row, keys, loaded),
  };
  const listed = recordOf(loaded, next);
  patch.up_next_episode_name ||= listed?.name || null;
  const known = next && (next.air_date || next.name) ? asRecord(next) : null;
  const record = listed?.air_date ? listed : (known ?? listed);
  const later = findNextUnairedAfterUpNext(loaded, next?.season, next?.episode, now);
  applyAirSchedule(patch, details, record, later, now);
  keepStoredSchedule(patch, row, now);
  return patch;
}

/**
 * Closes a series' rewatch pass. With aired episodes left to watch, the series goes on with them. The figures
 * follow from the watched episodes, of which the pass may have added some.
 */
export function finishedPass(
  row: LibraryTvRow,
  details: TmdbTitleDetails | null,
  now: Date,
  loaded?: EpisodeFacts[],
): LibraryPatch {
  const closed = finishedRewatchUpdate(row.rewatch_count, now);
  const keys = renumberedKeys(row, details?.seasons);
  if (!details || !keys.length) return closed;
  const progress = progressFromDetails(row, keys, details, now, loaded);
  return progress.status === 'completed' ? { ...progress, ...closed } : { ...closed, ...progress };
}

/** A tick on a row whose count can't be turned into keys. A single key would replace the count. */
function countedTick(row: LibraryRow, ticked: Ticked, details: TmdbTitleDetails | null, now: Date) {
  const progressTime = { last_progress_at: now.toISOString() };
  if (isTickStored(row, ticked, false)) return progressTime;
  const counted = countOn(ticked, []);
  const listed = details ? firstEpisodeFrom(details.seasons, counted, []) : counted;
  const count = countOneMore(row, now).watched_count;
  const figures = figuresFromCounts(row, count, listed && { ...counted, ...listed }, true);
  const key = episodeKey(ticked.season, ticked.episode);
  return {
    ...progressTime,
    ...progressColumns(count, figures),
    ...lastWatchedColumns(row, [key], [asRecord(ticked)]),
  };
}

/**
 * A tick outside a rewatch pass: keys, counts, status, up next and schedule. When the episode is ticked
 * already, only what follows from its key is recomputed.
 */
export function episodeTick(
  row: LibraryRow,
  ticked: Ticked,
  details: TmdbTitleDetails | null,
  now: Date,
): LibraryPatch {
  const earlier = hasCountWithoutKeys(row)
    ? keysFromCount(row, details?.seasons, ticked)
    : (row.watched_episodes ?? []);
  if (!earlier) return countedTick(row, ticked, details, now);

  const isNew = !watchedKeyIncludes(earlier, ticked.season, ticked.episode);
  const keys = withKey(earlier, ticked);
  const loaded = [asRecord(ticked)];
  const count = countWatched(keys);
  return {
    ...(details
      ? progressFromDetails(row, keys, details, now, loaded)
      : {
          ...progressColumns(count, figuresFromCounts(row, count, countOn(ticked, keys), isNew)),
          ...lastWatchedColumns(row, keys, loaded),
        }),
    watched_episodes: keys,
    last_progress_at: now.toISOString(),
  };
}
