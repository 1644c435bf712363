import { applyEpisodeAirOverrideRows, type EpisodeAirOverride } from '@/catalog/airOverrides';
import { dateOnlyAirStamp } from '@/catalog/airStamps';
import { episodePos, placeOf } from '@/catalog/episodeKeys';
import type { TmdbTitleDetails } from '@/catalog/tmdbRecords';
import type { EpisodeAirInfo } from '@/catalog/tvmaze';
import type { LibraryPatch } from '@/tracking/libraryRow';
import { isStillToAir } from '@/tracking/progress/airInstant';
import { dropUnairedLastAired } from '@/tracking/progress/airSchedule';

/** A special has no number; it does not count as the last aired episode. */
function lastAiredPatch(last: EpisodeAirInfo['previous']): LibraryPatch {
  if (!last?.season || !last.episode) return {};
  return {
    last_aired_season: last.season,
    last_aired_episode: last.episode,
    last_aired_episode_name: last.name,
    last_aired_at: last.airstamp ?? last.airdate,
  };
}

/** Puts TVmaze's precise times into a patch that holds TMDB's dates. */
export function withPreciseTimes(
  patch: LibraryPatch,
  { last, next, previous }: EpisodeAirInfo,
  now = new Date(),
): LibraryPatch {
  const precise = { ...patch };
  // TVmaze's "last" includes an episode that airs later today. That one is the row's next airing.
  if (
    last?.season &&
    last.episode &&
    isStillToAir({ airstamp: last.airstamp, air_date: last.airdate }, now)
  ) {
    const upNext = episodePos(patch.up_next_season, patch.up_next_episode);
    if (placeOf(last) < upNext) return precise;
    precise.next_season = last.season;
    precise.next_episode = last.episode;
    precise.next_episode_name = last.name;
    precise.next_air_date = last.airdate ?? patch.next_air_date;
    precise.next_air_stamp = last.airstamp;
    Object.assign(precise, lastAiredPatch(previous));
    dropUnairedLastAired(precise, now);
    return precise;
  }
  Object.assign(precise, lastAiredPatch(last));

  const isUpNext = (episode: EpisodeAirInfo['last']) =>
    Boolean(patch.up_next_season && patch.up_next_episode) &&
    episode?.season === patch.up_next_season &&
    episode?.episode === patch.up_next_episode;
  const scheduled = episodePos(patch.next_season, patch.next_episode);
  const isScheduled = !patch.next_season || !patch.next_episode || scheduled === placeOf(next);

  if (next?.airstamp && isUpNext(next) && isScheduled) {
    precise.next_air_stamp = next.airstamp;
    precise.next_air_date = next.airdate ?? patch.next_air_date;
    precise.next_season = next.season;
    precise.next_episode = next.episode;
    return precise;
  }
  if (next || !last || !isUpNext(last) || scheduled > placeOf(last)) {
    precise.next_air_stamp = null;
    return precise;
  }
  // The up next is TVmaze's last episode: it airs today or has aired.
  const date = (last.airdate ?? last.airstamp)?.slice(0, 10);
  if (date) {
    precise.next_air_date = date;
    precise.next_season = last.season;
    precise.next_episode = last.episode;
    precise.next_air_stamp = last.airstamp ?? dateOnlyAirStamp(date);
  }
  return precise;
}

/** Gives the scheduled episode an admin's date and time, which win over every other source. */
export function withAirOverride(patch: LibraryPatch, overrides: EpisodeAirOverride[]) {
  const { next_season, next_episode } = patch;
  if (!next_season || !next_episode) return patch;
  const scheduled = { season_number: next_season, episode_number: next_episode };
  const [corrected] = applyEpisodeAirOverrideRows([scheduled], overrides);
  if (!corrected?.air_date) return patch;
  return { ...patch, next_air_date: corrected.air_date, next_air_stamp: corrected.airstamp };
}

/** Fills in TMDB's last aired episode when no other source supplied one. */
export function withLastAired(patch: LibraryPatch, details: TmdbTitleDetails): LibraryPatch {
  const last = details.last_episode_to_air;
  if (patch.last_aired_at || !last?.air_date) return patch;
  return {
    ...patch,
    last_aired_season: last.season_number ?? null,
    last_aired_episode: last.episode_number ?? null,
    last_aired_episode_name: last.name || null,
    last_aired_at: last.air_date,
  };
}
