import { type EpisodeKey, episodeKey, parseEpisodeKey } from '@/catalog/episodeKeys';
import type { TmdbEpisode, TmdbSeason } from '@/catalog/tmdbRecords';

import { regularSeasons, type SeasonFacts } from './showFacts';

/** One AniList entry of an anime, in AniList's order. */
export type AniListSeasonPart = {
  anilist_id?: number | null;
  title?: string | null;
  episodes?: number | string | null;
  season_year?: number | null;
  format?: string | null;
};

/**
 * A season as it is shown: TMDB's own, or one AniList part of it. Progress is stored under TMDB's
 * numbers in either case.
 */
export type DisplaySeason = Partial<Omit<TmdbSeason, 'season_number' | 'episode_count'>> & {
  season_number: number;
  episode_count: number;
  key_season: number;
  key_episode_start: number;
  tmdb_season_number: number;
  tmdb_episode_start: number;
  tmdb_episode_end: number;
  source: 'tmdb' | 'anilist_split';
  anilist_id?: number | null;
};

/** A season of a title page: split into AniList's parts, or as TMDB sent it, without the extra fields. */
export type ShownSeason = TmdbSeason & Partial<Omit<DisplaySeason, keyof TmdbSeason>>;

type Part = { anilist_id: number | null; episodes: number };

function tmdbDisplaySeason(season: TmdbSeason): DisplaySeason {
  const number = Number(season.season_number);
  const count = Number(season.episode_count) || 0;
  return {
    ...season,
    season_number: number,
    episode_count: count,
    key_season: number,
    key_episode_start: 1,
    tmdb_season_number: number,
    tmdb_episode_start: 1,
    tmdb_episode_end: count,
    source: 'tmdb',
  };
}

function splitSeason(
  season: DisplaySeason,
  parts: Part[],
  firstNumber: number,
  showPoster: string | null,
): DisplaySeason[] {
  let start = 1;
  return parts.map((part, index) => {
    const number = firstNumber + index;
    const first = start;
    start += part.episodes;
    return {
      id: Number(`${season.id ?? ''}${number}`),
      season_number: number,
      name: `Season ${number}`,
      episode_count: part.episodes,
      air_date: index === 0 ? (season.air_date ?? null) : null,
      poster_path: season.poster_path || showPoster,
      key_season: season.season_number,
      key_episode_start: first,
      tmdb_season_number: season.season_number,
      tmdb_episode_start: first,
      tmdb_episode_end: start - 1,
      source: 'anilist_split',
      anilist_id: part.anilist_id,
    };
  });
}

/**
 * TMDB often keeps an anime in one long season where AniList has several. When the counts fit exactly,
 * the last TMDB season is shown in AniList's parts.
 */
export function buildAnimeDisplaySeasons(
  tmdbSeasons: TmdbSeason[],
  aniListParts: AniListSeasonPart[],
  { poster_path: showPoster = null }: { poster_path?: string | null } = {},
): DisplaySeason[] {
  const seasons = regularSeasons(tmdbSeasons.map(tmdbDisplaySeason));
  const parts = aniListParts
    .map((part) => ({ anilist_id: part.anilist_id ?? null, episodes: Number(part.episodes) || 0 }))
    .filter((part) => part.episodes > 0);
  const last = seasons.at(-1);
  if (!last || parts.length < 2 || seasons.length >= parts.length) return seasons;

  const whole = seasons.slice(0, -1);
  const rest = parts.slice(whole.length);
  const fits =
    whole.every((season, index) => season.episode_count === parts[index]?.episodes) &&
    last.episode_count === rest.reduce((sum, part) => sum + part.episodes, 0);
  if (!fits) return seasons;

  return [
    ...whole.map((season, index) => ({
      ...season,
      name: `Season ${index + 1}`,
      anilist_id: parts[index]?.anilist_id,
    })),
    ...splitSeason(last, rest, whole.length + 1, showPoster),
  ];
}

export function isSplitSeason(season: Pick<ShownSeason, 'source'> | null | undefined): boolean {
  return season?.source === 'anilist_split';
}

/** The season and the first episode under which a season's progress is stored. */
function keyStart(season: SeasonFacts) {
  return {
    season: season.key_season ?? season.season_number,
    first: season.key_episode_start ?? 1,
  };
}

/** The stored key of a season's nth episode as shown. */
export function displaySeasonEpisodeKey(season: SeasonFacts, displayEpisode?: number): EpisodeKey {
  const start = keyStart(season);
  return episodeKey(start.season, start.first + (displayEpisode || 1) - 1);
}

export function displaySeasonKeyRange(season: SeasonFacts): EpisodeKey[] {
  return Array.from({ length: season.episode_count ?? 0 }, (_, index) =>
    displaySeasonEpisodeKey(season, index + 1),
  );
}

function displayEpisodeOf(season: SeasonFacts, keySeason: number, episode: number): number | null {
  const start = keyStart(season);
  const displayEpisode = episode - start.first + 1;
  const inside = displayEpisode >= 1 && displayEpisode <= (season.episode_count ?? 0);
  return start.season === keySeason && inside ? displayEpisode : null;
}

export function isKeyInDisplaySeason(
  key: string | null | undefined,
  season: SeasonFacts | null | undefined,
): boolean {
  const position = parseEpisodeKey(key);
  if (!position || !season) return false;
  return displayEpisodeOf(season, position.season, position.episode) !== null;
}

/** A TMDB episode with the numbers under which it is shown; its own numbers stay those of its key. */
export type DisplayEpisode = TmdbEpisode & {
  display_season_number: number;
  display_episode_number: number;
};

/** The episodes of a season as shown, out of those of its TMDB season. */
export function mapEpisodesForDisplaySeason(
  season: ShownSeason,
  episodes: TmdbEpisode[] | null | undefined,
): DisplayEpisode[] {
  const shown = episodes ?? [];
  const { tmdb_episode_start: first = 1, tmdb_episode_end: last = Infinity } = season;
  if (!isSplitSeason(season)) {
    return shown.map((episode) => ({
      ...episode,
      display_season_number: season.season_number,
      display_episode_number: episode.episode_number,
    }));
  }
  return shown
    .filter(({ episode_number: number }) => number >= first && number <= last)
    .sort((one, other) => one.episode_number - other.episode_number)
    .map((episode, index) => ({
      ...episode,
      display_season_number: season.season_number,
      display_episode_number: index + 1,
    }));
}

/** The stored key of a TMDB episode, null when a number is missing. */
export function episodeProgressKey(
  episode: { season_number?: number | null; episode_number?: number | null } | null | undefined,
  fallbackSeason?: number | null,
): EpisodeKey | null {
  const season = episode?.season_number ?? fallbackSeason;
  const number = episode?.episode_number;
  return season == null || number == null ? null : episodeKey(season, number);
}

/** Where an episode of TMDB's numbering is shown. */
export function displayPositionForTmdbEpisode(
  seasons: SeasonFacts[],
  tmdbSeason: number,
  tmdbEpisode: number,
): { display_season: number; display_episode: number } | null {
  for (const season of regularSeasons(seasons)) {
    const displayEpisode = displayEpisodeOf(season, Number(tmdbSeason), Number(tmdbEpisode));
    if (displayEpisode !== null) {
      return { display_season: season.season_number, display_episode: displayEpisode };
    }
  }
  return null;
}
