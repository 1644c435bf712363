import { epCode, type EpisodeKey, episodeKey, watchedKeyIncludes } from '@/tracking/episodeKeys';
import { finishedRewatchUpdate, type LibraryPatch, type LibraryRow } from '@/tracking/libraryRow';
import { applyAirSchedule, keepAirInstant } from '@/tracking/progress/airSchedule';
import {
  computeAiredStats,
  computeUpNextRemaining,
  statusAfterTvProgress,
} from '@/tracking/progress/statusRules';
import {
  countEpisodes,
  type EpisodePosition,
  regularSeasons,
  type ShowFacts,
} from '@/tracking/showFacts';
import { resolveUpNextEpisode, type UpNextEpisode } from '@/tracking/upNext';

export type Ticked = EpisodePosition & { name: string | null };

/** The keys with this episode's; an old padded key of the same episode gives way to it. */
function withKey(keys: EpisodeKey[] | null, { season, episode }: EpisodePosition): EpisodeKey[] {
  const held = keys ?? [];
  const key = episodeKey(season, episode);
  if (held.includes(key)) return held;
  const padded = epCode(season, episode);
  return [...held.filter((other) => other !== padded), key];
}

/** A film, or a series of which no episode can be named: one more counts as watched. */
export function countOneMore(row: LibraryRow, now: Date) {
  const total = row.total_episodes || Infinity;
  const count = Math.min((row.watched_count ?? 0) + 1, total);
  return {
    watched_count: count,
    status: count >= total ? 'completed' : 'watching',
    last_progress_at: now.toISOString(),
  } satisfies LibraryPatch;
}

/** A tick inside a rewatch pass; it closes the pass once every watched episode was seen again. */
export function rewatchTick(row: LibraryRow, ticked: Ticked, now: Date): LibraryPatch {
  const again = withKey(row.rewatch_episodes, ticked);
  const watched = row.watched_episodes ?? [];
  const total = row.total_episodes ?? 0;
  const finished = watched.length
    ? watched.every((key) => again.includes(key))
    : total > 0 && again.length >= total;
  return finished
    ? finishedRewatchUpdate(row.rewatch_count, now)
    : { rewatch_episodes: again, last_progress_at: now.toISOString(), status: 'rewatching' };
}

type Outlook = {
  total: number | null;
  aired: number | null;
  behind: number | null;
  next: UpNextEpisode | null;
};

/** What the catalogue tells of a row with these watched episodes. */
export function outlookFromDetails(
  row: Pick<LibraryRow, 'total_episodes'>,
  keys: EpisodeKey[],
  details: ShowFacts,
): Outlook {
  const seasons = regularSeasons(details.seasons);
  const { airedTotal, behindCount } = computeAiredStats(details, seasons, keys);
  return {
    total: countEpisodes(seasons) || row.total_episodes,
    aired: airedTotal,
    behind: behindCount,
    next: resolveUpNextEpisode(seasons, keys, details),
  };
}

/** What the stored counts alone tell, until the catalogue is asked. */
function outlookFromCounts(
  row: LibraryRow,
  keys: EpisodeKey[],
  { season, episode }: Ticked,
  isNew: boolean,
): Outlook {
  const { total_episodes: total, aired_episodes: aired, behind_count: behind } = row;
  const caughtUp = aired !== null && aired > 0 && aired <= keys.length;
  let following = episode + 1;
  while (watchedKeyIncludes(keys, season, following)) following += 1;
  return {
    total,
    aired,
    behind: behind !== null && behind > 0 && isNew ? behind - 1 : behind,
    next: caughtUp ? null : { season, episode: following, name: null, air_date: null },
  };
}

/** The counts, the status and the up next that follow from the watched episodes. */
export function progressColumns(count: number, { total, aired, behind, next }: Outlook) {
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
    up_next_remaining: computeUpNextRemaining(aired, count, total),
    // What is not known stays as it is stored.
    ...(aired !== null && { aired_episodes: aired }),
    ...(behind !== null && { behind_count: behind }),
  } satisfies LibraryPatch;
}

/**
 * A tick outside a rewatch pass: keys, counts, status, up next and schedule. When another device has
 * ticked the episode before, only what follows from its key is worked out again.
 */
export function episodeTick(
  row: LibraryRow,
  ticked: Ticked,
  details: ShowFacts | null,
  now: Date,
): LibraryPatch {
  const isNew = !watchedKeyIncludes(row.watched_episodes, ticked.season, ticked.episode);
  const keys = withKey(row.watched_episodes, ticked);
  const outlook = details
    ? outlookFromDetails(row, keys, details)
    : outlookFromCounts(row, keys, ticked, isNew);
  const patch: LibraryPatch = {
    watched_episodes: keys,
    last_progress_at: now.toISOString(),
    ...progressColumns(keys.length, outlook),
  };
  if (isNew) {
    patch.last_watched_season = ticked.season;
    patch.last_watched_episode = ticked.episode;
    patch.last_watched_episode_name = ticked.name;
  }
  if (details) {
    const { next } = outlook;
    const record = next && (next.air_date || next.name) ? asRecord(next) : null;
    applyAirSchedule(patch, details, record, null, now);
    keepAirInstant(patch, row, now);
  }
  return patch;
}

export function asRecord({ season, episode, name, air_date }: UpNextEpisode) {
  return { air_date, season_number: season, episode_number: episode, name };
}
