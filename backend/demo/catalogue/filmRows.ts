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

/** The films that the demo accounts live with: F01, F02 and so on. */
export const placedFilms: FilmRow[] = [
  { name: 'Marlow', genres: 'drama', year: 2021, popularity: 88 },
  {
    name: 'The Last Cable Car',
    genres: 'thriller drama',
    cinema: -62,
    digital: -5,
    popularity: 84,
    trending: true,
  },
  { name: 'Paper Sharks', genres: 'crime comedy', cinema: -3, popularity: 93 },
  { name: 'Nine Minutes to Noon', genres: 'thriller action', cinema: 1 },
  { name: 'Hollow Reef', genres: 'scifi adventure', cinema: 5, popularity: 86 },
  { name: "The Understudy's Daughter", genres: 'drama music', cinema: 9 },
  { name: 'A Field of Radios', genres: 'drama history', cinema: 12 },
  { name: 'Salt and Thunder', genres: 'action adventure', cinema: 30 },
  {
    name: 'Borrowed Weather',
    nameFa: 'هوای قرضی',
    genres: 'romance fantasy',
    cinema: -40,
    digital: 8,
  },
  { name: 'The Map Room', genres: 'mystery thriller', year: 2019 },
  { name: 'Slow Train to Vessel', genres: 'drama romance', year: 2015 },
  {
    name: 'Green Glass',
    nameFa: 'شیشهٔ سبز',
    original: 'شیشهٔ سبز',
    language: 'fa',
    genres: 'drama family',
    year: 2012,
  },
  { name: 'Untimed', genres: 'drama', year: 1974, runtime: null },
  { name: 'The Empty Frame', genres: 'mystery', year: 1988, noPictures: true, popularity: 90 },
  { name: 'Midnight Ferry', genres: 'thriller mystery', year: 2022, runtime: 104 },
  { name: 'My Landlord the Magician', genres: 'comedy fantasy', year: 1993 },
  { name: 'Custard Season', nameFa: 'فصل فرنی', genres: 'comedy romance', year: 1996 },
  { name: 'The Wrong Orchestra', genres: 'comedy music', year: 1998 },
  { name: 'The Glassmaker', genres: 'drama history', year: 2020 },
  { name: "The Glassmaker's Son", genres: 'drama history', year: 2023, popularity: 81 },
  { name: 'Blue Hour Garage', genres: 'crime drama', year: 2017 },
  { name: 'Kitchen Astronomy', genres: 'documentary', year: 2018 },
  { name: 'The Quiet Bid', genres: 'thriller crime', year: 2016 },
  { name: 'Tin Cathedral', genres: 'drama', year: 1979 },
  { name: 'Harvest Moon Motors', genres: 'comedy drama', year: 1985 },
  { name: 'Letters to Row Nine', genres: 'romance drama', year: 1994 },
  { name: 'Orchid Protocol', genres: 'scifi thriller', year: 2024, popularity: 79 },
  { name: 'Constructor', genres: 'scifi', year: 2009 },
  { name: "The Glassmaker's Return", genres: 'drama history' },
  { name: 'The Ninth Passenger', genres: 'mystery thriller', year: 2022, popularity: 77 },
  { name: 'Nameless Alley', genres: 'crime', year: 2003 },
  { name: 'Winter Engine', genres: 'action scifi', cinema: -10, popularity: 89 },
  { name: 'Blank Signal', genres: 'thriller', cinema: -96, digital: -6 },
  { name: 'Mirror Lake Road', genres: 'horror drama', year: 2008 },
];
