import { applyAirSchedule } from './airSchedule';
import { type EpisodeKey, episodeKey } from './episodeKeys';
import { finishedRewatchUpdate, type LibraryPatch, type LibraryRow } from './libraryRow';
import { countEpisodes, type EpisodePosition, regularSeasons, type ShowFacts } from './showFacts';
import { computeAiredStats, computeUpNextRemaining, statusAfterTvProgress } from './statusRules';
import { resolveUpNextEpisode, type UpNextEpisode } from './upNext';

export type Ticked = EpisodePosition & { name: string | null };

function withKey(keys: EpisodeKey[] | null, { season, episode }: EpisodePosition): EpisodeKey[] {
  return [...new Set([...(keys ?? []), episodeKey(season, episode)])];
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

function outlookFromDetails(row: LibraryRow, keys: EpisodeKey[], details: ShowFacts): Outlook {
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
function outlookFromCounts(row: LibraryRow, count: number, ticked: Ticked): Outlook {
  const aired = row.aired_episodes;
  const caughtUp = aired !== null && aired > 0 && aired <= count;
  const behind = row.behind_count;
  return {
    total: row.total_episodes,
    aired,
    behind: behind !== null && behind > 0 ? behind - 1 : behind,
    next: caughtUp
      ? null
      : { season: ticked.season, episode: ticked.episode + 1, name: null, air_date: null },
  };
}

/** An episode ticked for the first time: keys, counts, status, up next and schedule. */
export function episodeTick(
  row: LibraryRow,
  ticked: Ticked,
  details: ShowFacts | null,
  now: Date,
): LibraryPatch {
  const keys = withKey(row.watched_episodes, ticked);
  const count = keys.length;
  const { total, aired, behind, next } = details
    ? outlookFromDetails(row, keys, details)
    : outlookFromCounts(row, count, ticked);
  const patch: LibraryPatch = {
    watched_episodes: keys,
    watched_count: count,
    status: statusAfterTvProgress({
      nextCount: count,
      realTotal: total,
      airedTotal: aired,
      hasNextEp: next !== null,
    }),
    total_episodes: total,
    last_progress_at: now.toISOString(),
    last_watched_season: ticked.season,
    last_watched_episode: ticked.episode,
    last_watched_episode_name: ticked.name,
    up_next_season: next?.season ?? null,
    up_next_episode: next?.episode ?? null,
    up_next_episode_name: next?.name ?? null,
    up_next_remaining: computeUpNextRemaining(aired, count, total),
  };
  if (aired !== null) patch.aired_episodes = aired;
  if (behind !== null) patch.behind_count = behind;
  if (details) {
    const record = next && (next.air_date || next.name) ? asRecord(next) : null;
    applyAirSchedule(patch, details, record, null, now);
  }
  return patch;
}

export function asRecord({ season, episode, name, air_date }: UpNextEpisode) {
  return { air_date, season_number: season, episode_number: episode, name };
}
