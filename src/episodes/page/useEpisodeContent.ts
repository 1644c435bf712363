import { airStampLabel } from '@/catalog/englishDateLabels';
import { episodePos } from '@/catalog/episodeKeys';
import {
  getCachedDetails,
  getEpisodeCredits,
  getEpisodeImages,
  getTvShowDetails,
} from '@/catalog/tmdb';
import { enrichEpisodesWithAirStamps } from '@/catalog/tvmaze';
import { usePresentTime } from '@/core/hooks/usePresentTime';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { HOUR_MS, MINUTE_MS } from '@/core/values/calendarDay';
import { isPlaceStillToAir, knownAirInstant } from '@/tracking/progress/airInstant';
import { isEpisodeWatchable } from '@/tracking/progress/watchableEpisodes';

import {
  collectBackdropPaths,
  type EpisodeCredits,
  getSequentialNextEpisode,
  pickStable,
} from './episodeContent';
import type { EpisodeDetailParams } from './episodeParams';

const NO_CREDITS: EpisodeCredits = { cast: [], crew: [], guestStars: [] };
const OPTIONS = {
  tag: '[Episode] catalogue read failed:',
  gate: { ttlMs: 12 * HOUR_MS },
} as const;

/**
 * What the catalogue knows of an episode. Each part arrives by itself, and a failed one stays empty until the
 * next focus. A page that was left open asks again.
 */
export function useEpisodeContent({ item, seasonNumber: season, episode }: EpisodeDetailParams) {
  const tmdbId = item.tmdb_id;
  const number = episode.episode_number;
  const now = new Date(usePresentTime(MINUTE_MS));
  const listed = [{ ...episode, season_number: season }];
  const enriched = useFocusLoad(() => enrichEpisodesWithAirStamps(tmdbId, listed), OPTIONS);
  const credits = useFocusLoad(() => getEpisodeCredits(tmdbId, season, number), OPTIONS);
  const stills = useFocusLoad(() => getEpisodeImages(tmdbId, season, number), OPTIONS);
  const next = useFocusLoad(() => getSequentialNextEpisode(tmdbId, season, number), OPTIONS);
  const details = useFocusLoad(() => getTvShowDetails(tmdbId), {
    ...OPTIONS,
    initial: getCachedDetails('tv', tmdbId),
    enabled: !episode.still_path,
  });

  const timed = enriched.data?.[0] ?? episode;
  // Until the episode's own instant is known, the library row may know it.
  const isScheduled =
    !knownAirInstant(timed) && isPlaceStillToAir(item, episodePos(season, number), now);
  return {
    hasAired: !isScheduled && isEpisodeWatchable(timed, null, now),
    airDateLabel: airStampLabel(timed.airstamp, timed.air_date, now),
    heroImagePath:
      episode.still_path ||
      pickStable(collectBackdropPaths(details.data), `${tmdbId}-${season}-${number}`),
    credits: credits.data ?? NO_CREDITS,
    stills: stills.data ?? [],
    next: next.data ?? null,
  };
}
