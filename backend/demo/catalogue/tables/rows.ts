import type { NetworkKey } from '../companies.ts';
import type { Mood, Series } from '../types.ts';

/** Fields common to films and series; everything else is derived from the row. */
export type TitleRow = {
  name: string;
  /** Gives the title a Persian translation. */
  nameFa?: string;
  original?: string;
  language?: string;
  country?: string;
  /** Keys of genres.ts, separated by spaces. */
  genres: string;
  certification?: string;
  popularity?: number;
  votes?: number;
  mood?: Mood;
  noPictures?: boolean;
  /** No IMDb id. It keeps its IMDb rating, which is the way to a series' episode ratings. */
  noImdb?: boolean;
  /** Liked enough to trend among the digital releases. */
  trending?: boolean;
};

export type FilmRow = TitleRow & {
  /** Year of release, or the days from the start on which it opens and comes out digitally. */
  year?: number;
  cinema?: number;
  digital?: number;
  runtime?: number | null;
};

export type SeriesRow = TitleRow & {
  network?: NetworkKey;
  /** Episodes of each season. */
  seasons: number[];
  specials?: number;
  runtime?: number;
  /** Episodes whose day, counted from the start, is fixed; the others lie a week apart. */
  weekly?: [season: number, episode: number, day: number][];
  /** Or the year of the last season, or of each season, or how many years ago the last one ran. */
  year?: number;
  years?: number[];
  yearsAgo?: number;
  /** UTC time of day at which episodes come out; empty where TVmaze has the series without hours. */
  airTime?: string;
  /** The episode that comes out three hours after the start. */
  soon?: [season: number, episode: number];
  status?: Series['status'];
  type?: Series['type'];
  noStills?: boolean;
  plainEpisodeNames?: boolean;
  countsOn?: boolean;
  seasonsAtTvdb?: number[];
};
