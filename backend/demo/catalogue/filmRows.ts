import type { StudioKey } from './companies.ts';
import type { Mood } from './types.ts';

/** A film as the tables describe it; everything else follows from the row. */
export type FilmRow = {
  name: string;
  /** Makes it a title that answers in Persian. */
  nameFa?: string;
  original?: string;
  language?: string;
  country?: string;
  /** Keys of genres.ts, with blanks between them. */
  genres: string;
  studio?: StudioKey;
  /** Year of release, or the days from the start on which it opens and comes out digitally. */
  year?: number;
  cinema?: number;
  digital?: number;
  runtime?: number | null;
  certification?: string;
  popularity?: number;
  mood?: Mood;
  noPictures?: boolean;
  /** Liked enough to trend among the digital releases. */
  trending?: boolean;
};
