import type { NetworkKey } from './companies.ts';
import type { Mood, Series } from './types.ts';

/** A series as the tables describe it; everything else follows from the row. */
export type SeriesRow = {
  name: string;
  /** Makes it a title that answers in Persian. */
  nameFa?: string;
  original?: string;
  language?: string;
  country?: string;
  /** Keys of genres.ts, with blanks between them. */
  genres: string;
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
  /** UTC time of day at which episodes come out, where one is known. */
  airTime?: string;
  /** The episode that comes out three hours after the start. */
  soon?: [season: number, episode: number];
  status?: Series['status'];
  type?: Series['type'];
  certification?: string;
  popularity?: number;
  mood?: Mood;
  noImdb?: boolean;
  noStills?: boolean;
  plainEpisodeNames?: boolean;
};

/** The series that the demo accounts live with: S01, S02 and so on. */
export const placedSeries: SeriesRow[] = [
  {
    name: 'Tidewater Line',
    genres: 'crime drama',
    network: 'harbour',
    seasons: [10, 10],
    weekly: [
      [2, 5, -1],
      [2, 6, 6],
    ],
    popularity: 96,
  },
  {
    name: 'The Salt Ledger',
    genres: 'crime mystery',
    network: 'kestrel',
    seasons: [10],
    weekly: [[1, 10, -4]],
  },
  {
    name: 'Glass Orchard',
    nameFa: 'باغ شیشه‌ای',
    genres: 'scifi',
    network: 'lumen',
    seasons: [8],
    yearsAgo: 2,
    status: 'Ended',
  },
  {
    name: 'Northbound Nine',
    genres: 'action',
    network: 'kestrel',
    seasons: [8, 8],
    specials: 2,
    yearsAgo: 1,
    noStills: true,
    plainEpisodeNames: true,
  },
  {
    name: 'Quiet Cartographers',
    genres: 'comedy',
    network: 'harbour',
    seasons: [6, 6],
    year: 2019,
    noStills: true,
  },
  {
    name: 'Ember Parish',
    genres: 'mystery drama',
    network: 'lumen',
    seasons: [8, 8, 8],
    weekly: [[3, 1, -1]],
  },
  {
    name: 'Velvet Static',
    genres: 'scifi drama',
    network: 'harbour',
    seasons: [8, 8, 8],
    weekly: [
      [3, 5, -7],
      [3, 7, 7],
    ],
    soon: [3, 6],
    airTime: '10:30',
    popularity: 91,
  },
  {
    name: 'Lantern Street Clinic',
    genres: 'drama',
    network: 'kestrel',
    seasons: [10],
    weekly: [[1, 6, -6]],
    airTime: '10:45',
  },
  {
    name: 'Clockwork Tanuki',
    original: 'からくりたぬき',
    language: 'ja',
    genres: 'animation comedy',
    network: 'tori',
    seasons: [12],
    weekly: [[1, 8, -5]],
    airTime: '10:15',
  },
  {
    name: 'The Ninth Harbour',
    genres: 'action',
    network: 'harbour',
    seasons: [8, 8],
    weekly: [[2, 1, 4]],
  },
  {
    name: 'Saffron Court',
    genres: 'drama war',
    network: 'lumen',
    seasons: [10, 10],
    weekly: [
      [2, 4, -30],
      [2, 5, 5],
    ],
  },
  {
    name: 'Coldwater Choir',
    genres: 'drama family',
    network: 'kestrel',
    seasons: [8, 10],
    weekly: [
      [2, 5, -25],
      [2, 6, 20],
    ],
  },
  {
    name: 'Marlow Bridge',
    genres: 'mystery',
    network: 'harbour',
    seasons: [8],
    weekly: [[1, 1, 6]],
  },
  {
    name: 'First Light Depot',
    genres: 'drama comedy',
    network: 'lumen',
    seasons: [8],
    weekly: [[1, 1, -2]],
  },
  {
    name: 'Kingfisher Yard',
    nameFa: 'حیاط ماهی‌خورک',
    genres: 'family comedy',
    network: 'harbour',
    seasons: [10, 10, 10],
    year: 2014,
  },
  {
    name: 'Harrow & Finch',
    genres: 'comedy crime',
    network: 'kestrel',
    seasons: [6, 6],
    year: 1998,
  },
  {
    name: 'The Orchard Letters',
    genres: 'drama',
    network: 'lumen',
    seasons: [4],
    year: 2016,
    type: 'Miniseries',
  },
  {
    name: 'Copper Kettle Club',
    genres: 'comedy',
    network: 'harbour',
    seasons: [12, 12, 12, 12, 12],
    year: 2009,
  },
  {
    name: 'Winter Signals',
    genres: 'scifi',
    network: 'kestrel',
    seasons: [10, 10],
    year: 2021,
  },
  {
    name: 'Motel Meridian',
    genres: 'crime',
    network: 'harbour',
    seasons: [10, 10],
    year: 2022,
  },
  {
    name: 'The Long Ferry',
    original: 'La Longue Traversée',
    language: 'fr',
    genres: 'drama',
    network: 'lumen',
    seasons: [8, 8],
    year: 2020,
  },
  {
    name: 'Static Hearts',
    genres: 'drama',
    network: 'kestrel',
    seasons: [10],
    year: 2023,
    status: 'Canceled',
  },
  { name: 'Bramble House', genres: 'mystery', network: 'harbour', seasons: [10], year: 2018 },
  { name: 'Minor Planets', genres: 'comedy', network: 'lumen', seasons: [6], year: 2020 },
  {
    name: 'Old Town Radio',
    genres: 'comedy drama',
    network: 'kestrel',
    seasons: [8, 8],
    year: 2011,
  },
  { name: 'Harbour Dogs', genres: 'action', network: 'harbour', seasons: [10], yearsAgo: 1 },
  {
    name: 'Sky Lantern Brigade',
    nameFa: 'گردان فانوس‌های آسمان',
    original: '空灯旅団',
    language: 'ja',
    genres: 'animation action',
    network: 'tori',
    seasons: [24],
    yearsAgo: 1,
    status: 'Ended',
  },
  {
    name: 'Rain on Maple Hill',
    original: '단풍 언덕의 비',
    language: 'ko',
    genres: 'drama',
    network: 'hanbit',
    seasons: [16],
    year: 2021,
    noImdb: true,
  },
  {
    name: 'Salted Plum Days',
    original: '소금 매실의 나날',
    language: 'ko',
    genres: 'drama comedy',
    network: 'hanbit',
    seasons: [16],
    yearsAgo: 1,
    status: 'Ended',
  },
  {
    name: 'Paper Compass',
    genres: 'drama mystery',
    network: 'kestrel',
    seasons: [10],
    weekly: [[1, 5, -3]],
  },
  { name: 'Night Desk', genres: 'drama', network: 'harbour', seasons: [8], year: 2005 },
  {
    name: 'Night Desk',
    country: 'GB',
    genres: 'drama',
    network: 'harbour',
    seasons: [8],
    year: 2001,
  },
  { name: 'Flour and Thunder', genres: 'comedy', network: 'lumen', seasons: [6, 6], year: 2017 },
  {
    name: 'Deep Field Diner',
    genres: 'scifi',
    network: 'kestrel',
    seasons: [8, 8],
    weekly: [[2, 3, -2]],
  },
  { name: 'Second Harvest', genres: 'drama', network: 'lumen', seasons: [6], year: 2013 },
];
