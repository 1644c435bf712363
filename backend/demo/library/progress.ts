import { episodeKey, type EpisodePosition } from '@/catalog/episodeKeys';
import { DAY_MS } from '@/core/values/calendarDay';
import type { LibraryPatch } from '@/tracking/libraryRow';
import { applyAirSchedule, findNextUnairedAfterUpNext } from '@/tracking/progress/airSchedule';
import {
  computeAiredStats,
  computeUpNextRemaining,
  statusAfterTvProgress,
} from '@/tracking/progress/statusRules';
import { countEpisodes, regularSeasons } from '@/tracking/showFacts';
import { resolveUpNextEpisode } from '@/tracking/upNext';

import { showFields } from './showFields.ts';
import type { Episode, Series } from '../catalogue/types.ts';

export function keyOf({ season, number }: Episode): string {
  return episodeKey(season, number);
}

/** An episode as the app receives it, in Persian for titles with a translation. */
function recordOf(series: Series, episode: Episode) {
  return {
    season_number: episode.season,
    episode_number: episode.number,
    name: nameOf(series, episode),
    air_date: episode.airDate,
    airstamp: episode.airsAt,
  };
}

export function nameOf(series: Series, episode: Episode): string {
  return series.nameFa ? episode.nameFa : episode.name;
}

/**
 * The counts, the up next, the schedule and the status that follow from the watched episodes, worked
 * out by the app's own rules. A running rewatch pass has its own up next.
 */
export function progressColumns(
  series: Series,
  watched: Episode[],
  again: Episode[],
  start: Date,
): LibraryPatch {
  const { facts } = showFields(series, start);
  const seasons = regularSeasons(facts.seasons);
  const total = countEpisodes(seasons);
  const keys = watched.map(keyOf);
  const { airedTotal, behindCount } = computeAiredStats(facts, seasons, keys);
  const upNext = again.length
    ? positionOf(watched[again.length])
    : resolveUpNextEpisode(seasons, keys, facts);
  const episode = upNext && findEpisode(series, upNext);
  const last = watched.at(-1);

  const columns: LibraryPatch = {
    total_episodes: total,
    watched_episodes: keys,
    watched_count: keys.length,
    rewatch_episodes: again.map(keyOf),
    status: again.length
      ? 'rewatching'
      : statusAfterTvProgress({
          nextCount: keys.length,
          realTotal: total,
          airedTotal,
          hasNextEp: upNext !== null,
        }),
    last_watched_season: last?.season ?? null,
    last_watched_episode: last?.number ?? null,
    last_watched_episode_name: last ? nameOf(series, last) : null,
    up_next_season: upNext?.season ?? null,
    up_next_episode: upNext?.episode ?? null,
    up_next_episode_name: episode ? nameOf(series, episode) : null,
    up_next_remaining:
      upNext && computeUpNextRemaining(airedTotal, again.length || keys.length, total),
    aired_episodes: airedTotal,
    behind_count: behindCount,
    last_aired_season: null,
    last_aired_episode: null,
    last_aired_episode_name: null,
    last_aired_at: null,
  };
  const season = series.seasons.find(({ number }) => number === upNext?.season);
  // Evaluated as of the day before, so an episode that airs later today is still upcoming.
  const checked = new Date(start.getTime() - DAY_MS);
  const later = findNextUnairedAfterUpNext(
    season?.episodes.map((one) => recordOf(series, one)),
    upNext?.season,
    upNext?.episode,
    checked,
  );
  applyAirSchedule(columns, facts, episode && recordOf(series, episode), later, checked);
  return { ...columns, next_checked_at: start.toISOString() };
}

function positionOf(episode: Episode | undefined): EpisodePosition | null {
  return episode ? { season: episode.season, episode: episode.number } : null;
}

function findEpisode(series: Series, { season, episode }: EpisodePosition): Episode | null {
  const episodes = series.seasons.find(({ number }) => number === season)?.episodes;
  return episodes?.find(({ number }) => number === episode) ?? null;
}
