import type { FilmRow, SeriesRow } from './rows.ts';

/** Films that the app names itself, under TMDB's own ids. */
export const builtInFilms: [id: number, row: FilmRow][] = [
  [27205, { name: 'Inception', genres: 'action scifi adventure', year: 2010 }],
  [155, { name: 'The Dark Knight', genres: 'drama action crime', year: 2008 }],
  [157336, { name: 'Interstellar', genres: 'adventure drama scifi', year: 2014 }],
  [438631, { name: 'Dune', genres: 'scifi adventure', year: 2021 }],
  [122, { name: 'The Lord of the Rings', genres: 'adventure fantasy action', year: 2003 }],
  [335984, { name: 'Blade Runner 2049', genres: 'scifi drama', year: 2017 }],
  [329865, { name: 'Arrival', genres: 'drama scifi mystery', year: 2016 }],
  [872585, { name: 'Oppenheimer', genres: 'drama history', year: 2023 }],
];

/** Series that the app names itself. */
export const builtInSeries: [id: number, row: SeriesRow][] = [
  [
    1396,
    {
      name: 'Breaking Bad',
      genres: 'drama crime',
      seasons: [7, 13, 13, 13, 16],
      years: [2008, 2009, 2010, 2011, 2013],
      status: 'Ended',
    },
  ],
  [
    70523,
    {
      name: 'Dark',
      language: 'de',
      genres: 'crime drama mystery scifi',
      seasons: [10, 8, 8],
      years: [2017, 2019, 2020],
      status: 'Ended',
    },
  ],
  [
    76479,
    {
      name: 'The Boys',
      genres: 'scifi action',
      seasons: [8, 8, 8, 8],
      years: [2019, 2020, 2022, 2024],
      status: 'Returning Series',
    },
  ],
  [
    94997,
    {
      name: 'House of the Dragon',
      genres: 'scifi drama action',
      seasons: [10, 8],
      years: [2022, 2024],
      status: 'Returning Series',
    },
  ],
  [
    1399,
    {
      name: 'Game of Thrones',
      genres: 'scifi drama action',
      seasons: [10, 10, 10, 10, 10, 10, 7, 6],
      years: [2011, 2012, 2013, 2014, 2015, 2016, 2017, 2019],
      status: 'Ended',
    },
  ],
  [
    100088,
    {
      name: 'The Last of Us',
      genres: 'drama',
      seasons: [9, 7],
      years: [2023, 2025],
      status: 'Returning Series',
    },
  ],
  [
    66732,
    {
      name: 'Stranger Things',
      genres: 'scifi mystery action',
      seasons: [8, 9, 8, 9],
      years: [2016, 2017, 2019, 2022],
      status: 'Returning Series',
    },
  ],
  [
    136315,
    {
      name: 'The Bear',
      genres: 'drama comedy',
      seasons: [8, 10, 10],
      years: [2022, 2023, 2024],
      status: 'Returning Series',
    },
  ],
];
