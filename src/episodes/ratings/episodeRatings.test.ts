import { getExternalIds, getSeasonEpisodes } from '@/catalog/tmdb';
import { localDatePlusDays } from '@/core/values/calendarDay';

import { getCachedEpisodeRatings, getEpisodeRatings } from './episodeRatings';
import { loadImdbEpisodeScores } from './imdbScores';
import { type EpisodeRatingEntry, formatEpisodeRating, tierForRating } from './ratingRules';
import { episodeAt, layOutTimeline } from './timelineGeometry';

jest.mock('@/catalog/tmdb');

const node = (season: unknown, episodeNumber: number, aggregateRating: number | null) => ({
  titleText: { text: `IMDb ${episodeNumber}` },
  ratingsSummary: { aggregateRating, voteCount: 40 },
  series: {
    displayableEpisodeNumber: { displayableSeason: { season }, episodeNumber: { episodeNumber } },
  },
});

/** Every page promises another; the one after the last fails. */
function imdbPages(...pages: object[][]) {
  return jest.spyOn(globalThis, 'fetch').mockImplementation(async (_url, options) => {
    const index = Number(JSON.parse(options?.body as string).variables.after);
    const edges = pages[index]!.map((one) => ({ node: one }));
    const pageInfo = { hasNextPage: true, endCursor: `${index + 1}` };
    const data = { title: { episodes: { episodes: { edges, pageInfo } } } };
    return { ok: true, json: async () => ({ data }) } as Response;
  });
}

afterEach(() => jest.restoreAllMocks());

test('IMDb is read page by page until one fails, and only for a valid id', async () => {
  const send = imdbPages(
    [node('1', 1, 8), node('Unknown', 2, 8)],
    [node('0', 1, 8), node('2', 7, null)],
  );
  expect((await loadImdbEpisodeScores('tt12x')).size).toBe(0);
  expect(send).not.toHaveBeenCalled();
  expect([...(await loadImdbEpisodeScores('TT12')).keys()]).toEqual(['1-1', '2-7']);
});

test('IMDb comes before TMDB; unaired episodes, placeholders and unknown seasons stay unrated', async () => {
  imdbPages([node('1', 1, 8.4), node('1', 2, null), node('1', 3, 9), node('1', 6, 7)]);
  jest.mocked(getExternalIds).mockResolvedValue({ imdb_id: 'tt1' });
  jest.mocked(getSeasonEpisodes).mockImplementation(async (_id, season) => {
    if (season !== 1) throw Object.assign(new Error('unknown'), { status: 404 });
    return [
      { vote_average: 7.9, air_date: localDatePlusDays(0) },
      { vote_average: 7.9 },
      { vote_average: 7.9, air_date: localDatePlusDays(1) },
      { vote_average: 1, vote_count: 1 },
      { vote_average: 1, vote_count: 5 },
    ].map((episode, index) => ({ ...episode, season_number: 1, episode_number: index + 1 }));
  });
  const seasons = [2, 0, 1].map((season_number) => ({ season_number, episode_count: 2 }));
  const payload = await getEpisodeRatings({ tmdbId: 7, seasons });

  expect(payload.seasons.map(({ episodes }) => episodes.map((episode) => episode.rating))).toEqual([
    [8.4, 7.9, null, null, 1, 7],
    [null, null],
  ]);
  expect(payload).toMatchObject({ source: 'imdb', ratedCount: 4, episodeCount: 8, imdbId: 'tt1' });
  expect(payload.seasons[0]?.average).toBeCloseTo(6.075);
  expect(payload.flat[5]).toMatchObject({ title: 'IMDb 6', airDate: null });

  expect(getCachedEpisodeRatings(7)?.ratedCount).toBe(3);
  jest.spyOn(Date, 'now').mockReturnValue(Date.now() + 61 * 60_000);
  expect(getCachedEpisodeRatings(7)).toBeUndefined();

  // Offline IMDb's scores of a season do, but are not kept.
  jest.mocked(getSeasonEpisodes).mockRejectedValue(new Error('offline'));
  const partial = await getEpisodeRatings({ tmdbId: 7, seasons: seasons.slice(2) });
  expect(partial.flat.map((episode) => episode.rating)).toEqual([8.4, null, 9, 7]);
  expect(getCachedEpisodeRatings(7)).toBeUndefined();
  await expect(getEpisodeRatings({ tmdbId: 7, seasons })).rejects.toThrow('offline');
});

test("the scores of a season that IMDb counts on from the first are found under the app's numbers", async () => {
  imdbPages([node('1', 61, 7), node('2', 62, 8), node('2', 63, 9)]);
  const season = { season_number: 2, episode_count: 2 };
  const aired = { season_number: 2, air_date: '2001-03-21' };
  const episodes = [1, 2].map((episode_number) => ({ ...aired, episode_number }));
  jest.mocked(getSeasonEpisodes).mockResolvedValue(episodes);
  const { flat } = await getEpisodeRatings({ tmdbId: 8, imdbId: 'tt8', seasons: [season] });
  expect(flat.map((one) => [one.episodeNumber, one.rating])).toEqual([
    [1, 8],
    [2, 9],
  ]);
});

test.each([
  [8.96, 'awesome', '9.0'],
  [8.35, 'great', '8.3'],
  [6, 'regular', '6.0'],
  [0.5, 'poor', '0.5'],
  [null, 'none', 'NR'],
])('%s is %s and reads %s', (rating, tier, text) => {
  expect([tierForRating(rating).key, formatEpisodeRating(rating)]).toEqual([tier, text]);
});

test('the timeline runs straight across an unrated episode, which can still be tapped', () => {
  const flat = [10, null, 4.2].map((rating) => ({ seasonNumber: 1, rating }) as EpisodeRatingEntry);
  const { line, area, points } = layOutTimeline(flat, 360);
  expect(line).toBe('M 28.0 28.0 L 316.0 192.0');
  expect(area).toBe(`${line} L 316.0 192.0 L 28.0 192.0 Z`);
  expect([episodeAt(points, 160, 180), episodeAt(points, 172, 110)]).toEqual([flat[1], null]);
  expect(layOutTimeline(flat.slice(0, 1), 300)).toMatchObject({ area: '', points: [{ x: 148 }] });
});
