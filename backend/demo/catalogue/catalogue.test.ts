/*
 * Checks the promises that the demo data makes: repeatable builds, episode schedules around the
 * start, the mix of the crowd pool, full shelves for companies and variety among directors. One
 * catalogue is built on loading and shared by the tests, so a test must not change its titles.
 */
import { buildCatalogue } from './catalogue.ts';
import { dayOf, isoDay } from './days.ts';
import { scheduleAt } from './schedule.ts';
import type { Episode } from './types.ts';

/**
 * Late in the UTC evening, so that an episode three hours away already falls on the next calendar
 * day.
 */
const start = new Date('2026-01-03T22:30:00Z');
const catalogue = buildCatalogue(start);
const day = (offset: number) => isoDay(dayOf(start) + offset);
/**
 * Passes null through, so that a missing episode can be compared with the null in a table row.
 */
const code = (episode: Episode | null) => episode && `S${episode.season}E${episode.number}`;

test('two builds for one instant hold the same', () => {
  expect(JSON.stringify(buildCatalogue(start).allSeries)).toBe(JSON.stringify(catalogue.allSeries));
  expect(JSON.stringify(buildCatalogue(start).films)).toBe(JSON.stringify(catalogue.films));
});

// Each row holds a label, the last episode with its day counted from the start, then the next
// episode with its day. S02 has nothing to come, and S13 has not begun.
test.each([
  ['S01', 'S2E5', -1, 'S2E6', 6],
  ['S02', 'S1E10', -4, null, null],
  ['S06', 'S3E1', -1, 'S3E2', 6],
  ['S08', 'S1E6', -6, 'S1E7', 1],
  ['S09', 'S1E8', -4, 'S1E9', 3],
  ['S11', 'S2E4', -30, 'S2E5', 5],
  ['S12', 'S2E5', -25, 'S2E6', 20],
  ['S13', null, null, 'S1E1', 6],
] as const)('%s: last %s, next after it', (label, last, lastDay, next, nextDay) => {
  const schedule = scheduleAt(catalogue.byLabel(label), start);
  // The air date of a missing episode is undefined, not null, so a null offset has to become
  // undefined here.
  expect([code(schedule.last), schedule.last?.airDate]).toEqual([
    last,
    lastDay === null ? undefined : day(lastDay),
  ]);
  expect([code(schedule.next), schedule.next?.airDate]).toEqual([
    next,
    nextDay === null ? undefined : day(nextDay),
  ]);
});

test('the episode due in three hours becomes the last one when they are over', () => {
  const series = catalogue.byLabel('S07');
  // Only the instant given to scheduleAt moves in this test, from 22:30 to 01:31, a minute after
  // the episode airs; the series itself stays as built.
  const { last, next } = scheduleAt(series, start);
  expect([code(last), last!.airDate, code(next)]).toEqual(['S3E5', day(-7), 'S3E6']);
  expect(next).toMatchObject({ airsAt: '2026-01-04T01:30:00.000Z', airDate: '2026-01-04' });
  expect(code(scheduleAt(series, new Date('2026-01-04T01:31:00Z')).last)).toBe('S3E6');
});

test('the crowd pool has twelve titles for each mood and one of every kind that members refuse', () => {
  for (const mood of ['calm', 'funny', 'gripping', 'thoughtful', 'surprise'] as const) {
    expect(catalogue.crowdPool(mood)).toHaveLength(12);
  }
  // Without a mood the pool holds the titles of all moods together. The check below collects the
  // kinds that no title fits, so a failure names what is missing.
  const pool = catalogue.crowdPool();
  const kinds: [string, (title: (typeof pool)[number]) => boolean][] = [
    ...(['music', 'reality', 'documentary', 'animation'] as const).map(
      (genre): (typeof kinds)[number] => [genre, (title) => title.genres.includes(genre)],
    ),
    ['cancelled', (title) => title.mediaType === 'tv' && title.status === 'Canceled'],
    ['long', (t) => t.mediaType === 'tv' && t.seasons.flatMap((s) => s.episodes).length > 100],
    ['for adults', (title) => ['NC-17', 'TV-MA'].includes(title.certification)],
    ['foreign', (title) => title.language !== 'en'],
  ];
  expect(kinds.filter(([, fits]) => !pool.some(fits)).map(([name]) => name)).toEqual([]);
  const known = ['P01', 'P02', 'P03'];
  const withThem = pool.filter((title) =>
    [...title.cast, ...title.crew].some(({ person }) => known.includes(person.label)),
  );
  expect(withThem).toHaveLength(6);
});

test('every service, network and studio has enough titles, new ones among them', () => {
  const titles = [...catalogue.films, ...catalogue.allSeries];
  // Takes the first three networks by their order in companies.ts, so Tori TV and Hanbit TV are
  // not held to these numbers.
  const makers = [...catalogue.networks.slice(0, 3), ...catalogue.studios];
  // Services are matched by id, but networks and studios by object identity, so titles must hold
  // the very objects from the catalogue.
  const shelves = [
    ...catalogue.streamingServices.map(({ name, id }) => ({
      name,
      shelf: titles.filter((title) => title.providers.includes(id)),
    })),
    ...makers.map((maker) => ({
      name: maker.name,
      shelf: titles.filter((title) =>
        (title.mediaType === 'tv' ? title.networks : title.studios).includes(maker),
      ),
    })),
  ];
  // Both ends count: 180 days ago and today are new, while tomorrow and a missing date are not.
  const isNew = (date: string | null) => date !== null && date >= day(-180) && date <= day(0);
  // A shelf fails with fewer than 24 titles or fewer than four new ones.
  const thin = shelves.filter(
    ({ shelf }) =>
      shelf.length < 24 ||
      shelf.filter((title) =>
        isNew(title.mediaType === 'tv' ? title.firstAirDate : title.releaseDate),
      ).length < 4,
  );
  expect(thin.map(({ name }) => name)).toEqual([]);
});

test('ten popular films in a row have at least eight directors', () => {
  const films = catalogue.films.toSorted((a, b) => b.popularity - a.popularity);
  // Relies on casting putting the director first in the crew.
  const directors = films.map((film) => film.crew[0]!.person.id);
  // Dropping nine leaves one item for each full window of ten: 30 films give 21 windows, starting
  // at 0 to 20.
  const fewest = directors
    .slice(9)
    .map((_, from) => new Set(directors.slice(from, from + 10)).size);
  expect(Math.min(...fewest)).toBeGreaterThanOrEqual(8);
});
