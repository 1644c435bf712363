import type { GenreKey } from './genres.ts';

export type MediaType = 'movie' | 'tv';
export type Mood = 'calm' | 'funny' | 'gripping' | 'thoughtful' | 'surprise';

/** Where a title comes from: placed by hand, built into the app, or one of the generated groups. */
export type Group =
  | 'placed'
  | 'built-in'
  | 'older'
  | 'in-cinemas'
  | 'digital'
  | 'coming'
  | 'running'
  | 'daily'
  | 'premiere'
  | 'anime-premiere'
  | 'kdrama-premiere';

/** What outside sites say of a title. IMDb and Letterboxd count to 10, the rest are percent. */
export type OutsideRatings = {
  imdbRating: number | null;
  imdbVotes: number | null;
  rtCritic: number | null;
  rtAudience: number | null;
  metacritic: number | null;
  letterboxd: number | null;
  cinemascore: string | null;
};

export type CastMember = { person: Person; character: string };
export type CrewMember = { person: Person; job: string; department: string };

export type Title = {
  id: number;
  /** F01, S35 and so on; generated ones go on from F101 and S101. */
  label: string;
  group: Group;
  name: string;
  /** Only titles with a Persian translation have one. */
  nameFa: string | null;
  originalName: string;
  language: string;
  countries: string[];
  genres: GenreKey[];
  genreIds: number[];
  overview: string;
  overviewFa: string;
  popularity: number;
  voteAverage: number;
  voteCount: number;
  /** The rating for the United States, such as PG-13 or TV-14. */
  certification: string;
  imdbId: string | null;
  tvdbId: number;
  posterPath: string | null;
  backdropPath: string | null;
  /** Ids of the streaming services that have it. */
  providers: number[];
  /** Set for the titles that only the community has, by the mood they fit. */
  mood: Mood | null;
  ratings: OutsideRatings | null;
  cast: CastMember[];
  crew: CrewMember[];
};

export type Film = Title & {
  mediaType: 'movie';
  /** First release anywhere, as TMDB gives it; null when there is none yet. */
  releaseDate: string | null;
  digitalDate: string | null;
  runtime: number | null;
  studios: Company[];
  collectionId: number | null;
};

export type Episode = {
  season: number;
  number: number;
  name: string;
  nameFa: string;
  overview: string;
  overviewFa: string;
  airDate: string;
  /** The exact instant, where an air time is known. */
  airsAt: string | null;
  runtime: number;
  voteAverage: number;
  voteCount: number;
  stillPath: string | null;
};

export type Season = { number: number; episodes: Episode[] };

export type Series = Title & {
  mediaType: 'tv';
  firstAirDate: string;
  status: 'Ended' | 'Canceled' | 'Returning Series';
  type: 'Scripted' | 'Miniseries' | 'Documentary' | 'Reality' | 'Talk Show';
  networks: Company[];
  runtime: number;
  /** In order; season 0 holds the specials. */
  seasons: Season[];
  /** Each season counts from 1, but at TMDB the second one goes on where the first one ends. */
  countsOn: boolean;
  /** Whether TVmaze has it. Where `airsAt` is missing, it knows no hours either. */
  isAtTvmaze: boolean;
  /** How many episodes each season has at TheTVDB, where it divides them otherwise than TMDB. */
  seasonsAtTvdb: number[] | null;
};

export type Person = {
  id: number;
  label: string;
  name: string;
  originalName: string;
  gender: 1 | 2;
  department: string;
  popularity: number;
  profilePath: string | null;
  biography: string;
  birthday: string | null;
  deathday: string | null;
  placeOfBirth: string | null;
  homepage: string | null;
  imdbId: string | null;
  /** One of the 70 that the popular list holds; the others fill up the casts. */
  known: boolean;
};

export type Company = { id: number; name: string; logoPath: string | null; country: string };
export type StreamingService = { id: number; name: string; logoPath: string | null; color: string };

export type Collection = {
  id: number;
  name: string;
  overview: string;
  posterPath: string | null;
  backdropPath: string | null;
  films: Film[];
};
