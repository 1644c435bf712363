import { setAppLocale, translate as t } from '@/i18n/i18n';

import { type OutsideRatings, ratingEntries } from './ratingEntries';

beforeAll(() => setAppLocale('en'));

test.each<[string, OutsideRatings, string[]]>([
  ['nothing known', {}, []],
  ['IMDb before TMDB', { imdb: '8.1', imdbVotes: 1500, tmdb: '7.9' }, ['8.1 1.5K votes']],
  ['TMDB in its place', { imdb: null, tmdb: '7.9', tmdbVotes: 1 }, ['7.9 1 vote']],
  ['votes unknown', { imdb: '8.1' }, ['8.1 IMDb']],
  ['nought is a rating', { rtCritic: 0, rtAudience: null }, ['0% Critics']],
  [
    'the rest',
    { anilist: '8.4', anilistVotes: 0, metacritic: 71, cinemascore: 'A-', letterboxd: '3.8' },
    ['8.4 0 users', '71 Metacritic', 'A- CinemaScore', '3.8/5 Letterboxd'],
  ],
])('%s', (_case, ratings, cells) => {
  expect(ratingEntries(t, ratings).map(({ value, label }) => `${value} ${label}`)).toEqual(cells);
});
