import {
  buildAnimeDisplaySeasons,
  displayPositionForTmdbEpisode,
  displaySeasonKeyRange,
  isKeyInDisplaySeason,
  mapEpisodesForDisplaySeason,
} from './displaySeasons';

const season = (number: number, count: number) => ({
  id: 550 + number,
  season_number: number,
  episode_count: count,
  name: `Arc ${number}`,
  air_date: '2020-01-01',
});
const parts = (...counts: number[]) => counts.map((episodes, id) => ({ anilist_id: id, episodes }));

test('splits the last season into the parts that AniList has, keeping its keys', () => {
  const seasons = buildAnimeDisplaySeasons(
    [season(0, 3), season(2, 24), season(1, 12)],
    parts(12, 0, 11, 13),
    { poster_path: '/show.jpg' },
  );
  expect(seasons).toMatchObject([
    { season_number: 1, name: 'Season 1', source: 'tmdb', anilist_id: 0 },
    { id: 5522, season_number: 2, air_date: '2020-01-01', poster_path: '/show.jpg' },
    { id: 5523, season_number: 3, air_date: null, source: 'anilist_split', anilist_id: 3 },
  ]);
  const last = seasons[2]!;
  expect(displaySeasonKeyRange(last)).toHaveLength(13);
  expect(displaySeasonKeyRange(last)[0]).toBe('S2E12');
  expect(
    ['s2e12', 'S02E24', 'S2E11', 'watched'].map((key) => isKeyInDisplaySeason(key, last)),
  ).toEqual([true, true, false, false]);
  expect(displayPositionForTmdbEpisode(seasons, 2, 20)).toEqual({
    display_season: 3,
    display_episode: 9,
  });
  const episodes = [13, 12, 11].map((episode_number) => ({ season_number: 2, episode_number }));
  expect(mapEpisodesForDisplaySeason(last, episodes)).toEqual([
    { season_number: 2, episode_number: 12, display_season_number: 3, display_episode_number: 1 },
    { season_number: 2, episode_number: 13, display_season_number: 3, display_episode_number: 2 },
  ]);
});

test.each([
  ['the counts do not add up', [season(1, 24)], parts(12, 13)],
  ['a single part', [season(1, 24)], parts(24, 0)],
  ['as many seasons as parts', [season(1, 12), season(2, 12)], parts(12, 12)],
])('leaves the seasons alone: %s', (_case, seasons, given) => {
  const shown = buildAnimeDisplaySeasons(seasons, given);
  expect(shown.map(({ name, source }) => [name, source])).toEqual(
    seasons.map(({ name }) => [name, 'tmdb']),
  );
});
