import type { MediaType } from '@/core/backend/database';

import type { AirStamp } from './airStamps';

/** TMDB's own records: the fields that the app reads; all others pass through untouched. */

type TmdbGenre = { id: number; name: string };

export type TmdbSeason = {
  id?: number;
  season_number: number;
  name?: string | null;
  episode_count?: number | null;
  air_date?: string | null;
  poster_path?: string | null;
};

export type TmdbEpisode = {
  id?: number;
  season_number: number;
  episode_number: number;
  name?: string | null;
  overview?: string | null;
  /** YYYY-MM-DD. */
  air_date?: string | null;
  runtime?: number | null;
  still_path?: string | null;
  vote_average?: number | null;
  vote_count?: number | null;
  /** Added by the air-time sources; TMDB itself sends none. */
  airstamp?: AirStamp | null;
};

/** The next or last episode of a series; an announced one may lack its numbers. */
export type TmdbAiringEpisode = Omit<TmdbEpisode, 'season_number' | 'episode_number'> & {
  season_number?: number | null;
  episode_number?: number | null;
};

export type TmdbCastMember = {
  id: number;
  name: string;
  profile_path?: string | null;
  character?: string | null;
  order?: number;
};

type TmdbCrewMember = {
  id: number;
  name: string;
  profile_path?: string | null;
  job?: string | null;
  department?: string | null;
};

export type TmdbCredits = { cast: TmdbCastMember[]; crew: TmdbCrewMember[] };

export type TmdbImage = {
  file_path: string;
  iso_639_1?: string | null;
  vote_average?: number | null;
};

export type TmdbImages = { backdrops: TmdbImage[]; posters: TmdbImage[]; logos: TmdbImage[] };

export type TmdbVideo = {
  site?: string;
  key: string;
  name?: string;
  type?: string;
  official?: boolean;
  published_at?: string;
};

export type TmdbSearchResult = {
  id: number;
  media_type?: MediaType | 'person';
  title?: string;
  name?: string;
  original_title?: string;
  original_name?: string;
  /** Of a person: the portrait. */
  poster_path?: string | null;
  backdrop_path?: string | null;
  release_date?: string | null;
  first_air_date?: string | null;
  last_air_date?: string | null;
  genre_ids?: number[];
  original_language?: string | null;
  origin_country?: string[];
  overview?: string;
  vote_average?: number;
  vote_count?: number;
  popularity?: number;
  profile_path?: string | null;
  known_for_department?: string | null;
  known_for?: TmdbSearchResult[];
};

export type ExternalIds = { imdb_id?: string | null; tvdb_id?: number | null };

export type TmdbTitleDetails = {
  id: number;
  media_type?: MediaType;
  imdb_id?: string | null;
  /** Of a series. */
  external_ids?: ExternalIds;
  title?: string;
  name?: string;
  original_title?: string;
  original_name?: string;
  original_language?: string | null;
  origin_country?: string[];
  overview?: string;
  poster_path?: string | null;
  backdrop_path?: string | null;
  genres?: TmdbGenre[];
  release_date?: string | null;
  first_air_date?: string | null;
  last_air_date?: string | null;
  runtime?: number | null;
  episode_run_time?: number[];
  status?: string | null;
  type?: string | null;
  in_production?: boolean;
  number_of_seasons?: number | null;
  number_of_episodes?: number | null;
  networks?: { id: number; name: string; logo_path?: string | null }[];
  seasons?: TmdbSeason[];
  next_episode_to_air?: TmdbAiringEpisode | null;
  last_episode_to_air?: TmdbAiringEpisode | null;
  /** Set by `getTvShowDetails` when the admins' corrections of these two could not be read. */
  lacks_air_overrides?: boolean;
  vote_average?: number;
  vote_count?: number;
  popularity?: number;
  videos?: { results?: TmdbVideo[] };
  credits?: Partial<TmdbCredits>;
  images?: Partial<TmdbImages>;
  recommendations?: { results?: TmdbSearchResult[] };
  content_ratings?: { results?: { iso_3166_1: string; rating: string }[] };
  release_dates?: {
    results?: { iso_3166_1: string; release_dates: { certification: string }[] }[];
  };
};
