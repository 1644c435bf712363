import type { TmdbPersonCredit } from '@/catalog/tmdbPeople';

import { summarizeLibrary } from './creditLibrary';
import { byChronology, normalizeCredits, professionLabel, splitCredits } from './credits';
import { lifespanLabel } from './person';

const creditsOf = (crew: TmdbPersonCredit[], cast: TmdbPersonCredit[] = []) =>
  normalizeCredits({ combined_credits: { crew, cast } });

test('the entries of one title merge, crew first; a series of the same id stays apart', () => {
  const hero = { id: 1, title: 'Other', character: 'Ann', poster_path: '/p', popularity: 9 };
  const credits = creditsOf(
    [{ id: 1, title: 'First', job: 'Director', release_date: '2020' }],
    [hero, { ...hero, release_date: '2020-05-01' }, { id: 1, media_type: 'tv', episode_count: 4 }],
  );
  expect(credits).toMatchObject([
    {
      key: 'movie:1',
      title: 'First',
      posterPath: '/p',
      year: 2020,
      popularity: 9,
      roles: [{ label: 'Director' }, { label: 'as Ann' }],
    },
    { key: 'tv:1', title: 'Untitled', episodeCount: 4, roles: [{ label: 'Cast' }] },
  ]);
});

test('credits split at the UTC date and keep their orders', () => {
  const dates = [null, '2026-03-09', '2026-03-06', '2026-03-05', '2001-01-01'];
  const credits = creditsOf(
    dates.map((release_date, index) => ({ id: index + 1, release_date, popularity: index })),
  );
  const ids = (some: typeof credits) => some.map((credit) => credit.tmdbId);
  const { upcoming, released } = splitCredits(credits, new Date('2026-03-05T23:00:00Z'));
  expect([ids(upcoming), ids(released)]).toEqual([
    [3, 2, 1],
    [5, 4],
  ]);
  expect(ids([...credits].reverse().sort(byChronology))).toEqual([1, 2, 3, 4, 5]);
});

test('appearances as oneself come after all roles, and make no actor of a director', () => {
  const release_date = '2015-09-08';
  const guest = { release_date, character: 'Self - Guest', popularity: 910 };
  const credits = creditsOf(
    [{ id: 4, release_date, job: 'Director', vote_count: 90 }],
    [
      { ...guest, id: 1, vote_count: 278 },
      { ...guest, id: 2, vote_count: 10_400 },
      { ...guest, id: 5, vote_count: 3 },
      { id: 3, release_date, character: 'Selfridge', popularity: 54, vote_count: 7615 },
    ],
  );
  const { released } = splitCredits(credits);
  expect(released.map((credit) => credit.tmdbId)).toEqual([3, 4, 2, 1, 5]);
  expect(professionLabel(credits, 'Directing')).toBe('Director');
});

test.each([
  [['Music Editor', 'Art Director', 'Gaffer', 'Novel'], null, 'Editor, Director, Crew'],
  [
    ['Director of Photography', 'Makeup Artist'],
    'Acting',
    'Actor, Cinematographer, Costume & Make-Up',
  ],
  [[], 'constructor', null],
])('three credits each as %j, known for %s: %s', (jobs, knownFor, label) => {
  const crew = [1, 2, 3].flatMap((id) => jobs.map((job) => ({ id, job })));
  expect(professionLabel(creditsOf(crew), knownFor)).toBe(label);
});

test.each([
  ['1950-06-15', '2020-06-14', 'June 15, 1950 – June 14, 2020 (69)'],
  ['2000-02-29', null, 'February 29, 2000 (24)'],
  ['1890-01-01', null, 'January 1, 1890'],
  [null, '2020-06-14', null],
])('the lifespan from %s to %s', (birthday, deathday, label) => {
  expect(lifespanLabel(birthday, deathday, new Date(2025, 1, 28))).toBe(label);
});

test('progress is capped, and averaged over the series with a known length', () => {
  const watching = (watchedCount: number, totalEpisodes: number) =>
    ({ status: 'watching', isFavorite: false, watchedCount, totalEpisodes }) as const;
  const library = new Map([
    ['a', watching(30, 10)],
    ['b', watching(5, 10)],
    ['c', watching(5, 0)],
    ['uncredited', watching(0, 10)],
  ]);
  const credits = ['a', 'b', 'c'].map((key) => ({ key }));
  expect(summarizeLibrary(credits, library)).toMatchObject({ watching: 3, watchingProgress: 0.75 });
});
