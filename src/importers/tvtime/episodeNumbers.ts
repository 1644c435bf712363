import {
  countWatched,
  type EpisodeKey,
  episodeKey,
  episodePos,
  type EpisodePosition,
  furthestWatched,
  parseEpisodeKey,
  placeOf,
} from '@/catalog/episodeKeys';
import { getTvdbEpisodes } from '@/catalog/thetvdb';
import { getSeasonEpisodes, getTvShowRecord } from '@/catalog/tmdb';
import type { TmdbTitleDetails } from '@/catalog/tmdbRecords';
import { DAY_MS } from '@/core/values/calendarDay';
import type { TitleMatch } from '@/importers/titleMatch';
import { hasOtherEpisodes } from '@/importers/writes/progressRules';
import { lookUp } from '@/importers/writes/requests';
import { without } from '@/tracking/keyChange';
import { regularSeasons } from '@/tracking/showFacts';

/*
 * TV Time counts episodes as TheTVDB does, which divides long anime into other seasons than TMDB.
 * Only the dates of the episodes tell which is which: watched ones may have gaps.
 */

/** The export's episodes of one series, with their numbers in the library. */
export type EpisodeNumbers = Map<EpisodeKey, EpisodeKey>;

type DatedEpisode = EpisodePosition & { day: number };

/** The two date late shows differently. The next episode comes a week later. */
const SAME_DAY_MS = 2 * DAY_MS;
/** TheTVDB counts a few recaps that are specials at TMDB. If more is missing, the dates don't fit. */
const MIN_FOUND = 0.9;
/** No seasons differ before this episode. */
const FIRST_SEASON_END = episodePos(1, 13);
const MAX_FAILURES = 3;

/** The library's keys of exported ones. Episodes that are none at TMDB stay out. */
export const inLibraryNumbers = (keys: EpisodeKey[], numbers?: EpisodeNumbers | null) =>
  numbers ? keys.flatMap((key) => numbers.get(key) ?? []) : keys;

type ExportedPosition = { season: number | null; episode: number | null };

/** The same for what is about one episode, or about the whole series. */
export function positionInLibrary(
  { season, episode }: ExportedPosition,
  numbers?: EpisodeNumbers | null,
): ExportedPosition {
  if (!numbers || !season || !episode) return { season, episode };
  const position = parseEpisodeKey(numbers.get(episodeKey(season, episode)));
  return position ?? { season: null, episode: null };
}

const keyOf = ({ season, episode }: EpisodePosition) => episodeKey(season, episode);

/** Pairs two lists of episodes by their days. What only one of them has stays out. */
function pairByDay(exported: DatedEpisode[], listed: DatedEpisode[]): EpisodeNumbers {
  const numbers: EpisodeNumbers = new Map();
  let index = 0;
  for (const episode of listed) {
    while ((exported[index]?.day ?? Infinity) < episode.day - SAME_DAY_MS) index += 1;
    const same = exported[index];
    if (!same || same.day > episode.day + SAME_DAY_MS) continue;
    numbers.set(keyOf(same), keyOf(episode));
    index += 1;
  }
  return numbers;
}

/**
 * TMDB's episodes with their days. Its seasons are read only where TheTVDB has another number of
 * episodes.
 */
async function listAtTmdb(
  { id, seasons }: TmdbTitleDetails,
  exported: DatedEpisode[],
): Promise<DatedEpisode[]> {
  const begins = regularSeasons(seasons).map((season) => ({
    season,
    day: Date.parse(season.air_date ?? '') - SAME_DAY_MS,
  }));
  const lists = begins.map(async ({ season, day }, index) => {
    const number = season.season_number;
    const next = begins[index + 1]?.day || Infinity;
    const days = exported.map((episode) => episode.day).filter((one) => one >= day && one < next);
    if (days.length === season.episode_count)
      return days.map((one, place) => ({ season: number, episode: place + 1, day: one }));
    const episodes = (await lookUp(() => getSeasonEpisodes(id, number))) ?? [];
    return episodes.map(({ episode_number: episode, air_date }) => ({
      season: number,
      episode,
      day: Date.parse(air_date ?? ''),
    }));
  });
  return (await Promise.all(lists)).flat().filter(({ day }) => day);
}

type ExportedSeries = {
  match: TitleMatch;
  tvdbId?: number | null;
  keys: EpisodeKey[];
  /** The episodes in the library. */
  own: EpisodeKey[];
};

/**
 * Returns a function that finds the numbers of a series' episodes: null where those of the export
 * hold. It can't tell without TheTVDB. Then a new series keeps the export's, but in one that the
 * library knows already, an episode could be added a second time.
 */
export function createNumberFinder() {
  let failures = 0;

  async function readNumbers({ match, tvdbId }: ExportedSeries): Promise<EpisodeNumbers | null> {
    if (failures >= MAX_FAILURES) return null;
    const details = await lookUp(() => getTvShowRecord(match.tmdbId));
    const id = tvdbId ?? details?.external_ids?.tvdb_id;
    if (!details || !id) return null;
    const episodes = await getTvdbEpisodes(id);
    failures = episodes ? 0 : failures + 1;
    if (!episodes) return null;
    const exported = episodes
      .map(({ seasonNumber: season, number: episode, aired }) => ({
        season,
        episode,
        day: Date.parse(aired ?? ''),
      }))
      .filter(({ season, day }) => season > 0 && day)
      .sort((one, other) => placeOf(one) - placeOf(other));
    return pairByDay(exported, await listAtTmdb(details, exported));
  }

  return async (series: ExportedSeries): Promise<EpisodeNumbers | null | 'unknown'> => {
    const { match, keys, own } = series;
    const isLong = placeOf(furthestWatched(keys)) > FIRST_SEASON_END;
    if (!match.isAnime || !isLong || !without(keys, own).length) return null;
    const numbers = await readNumbers(series);
    const found = inLibraryNumbers(keys, numbers);
    if (!numbers || countWatched(found) < MIN_FOUND * countWatched(keys))
      return hasOtherEpisodes(keys, own) ? 'unknown' : null;
    // An import without TheTVDB has stored the export's own numbers.
    return without(keys, own).length < without(found, own).length ? null : numbers;
  };
}
