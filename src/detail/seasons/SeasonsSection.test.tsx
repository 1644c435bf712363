import { act, fireEvent, render, screen } from '@testing-library/react-native';

import { setAppLocale } from '@/i18n/i18n';
import { buildAnimeDisplaySeasons, mapEpisodesForDisplaySeason } from '@/tracking/displaySeasons';

import { SeasonsSection } from './SeasonsSection';

beforeAll(() => setAppLocale('en'));

const parts = buildAnimeDisplaySeasons(
  [{ season_number: 1, episode_count: 4 }],
  [{ episodes: 2 }, { episodes: 2 }],
);
const episodes = [1, 2, 3, 4].map((number) => ({
  id: number,
  season_number: 1,
  episode_number: number,
  name: `Night ${number}`,
}));

test('one TMDB season in two parts: shown numbers on screen, TMDB numbers in ticks', () => {
  const onExpandSeason = jest.fn();
  const onToggleEpisode = jest.fn();
  const section = (expandedSeason: number | null) => (
    <SeasonsSection
      seasons={parts}
      watchedEpisodes={['S1E1', 'S1E2', 'S1E3']}
      busySeasonNumber={null}
      expandedSeason={expandedSeason}
      seasonEpisodes={{ 2: mapEpisodesForDisplaySeason(parts[1]!, episodes) }}
      details={{ id: 1, status: 'Ended' }}
      onExpandSeason={onExpandSeason}
      onToggleEpisode={onToggleEpisode}
    />
  );
  render(section(null));
  expect(screen.getByText('Continue · E02 Next')).toBeTruthy();
  fireEvent.press(screen.getByText('Season 2'));
  expect(onExpandSeason).toHaveBeenCalledWith(2);

  // The tap turned the cards into the list; the page opens the season.
  screen.rerender(section(2));
  expect(screen.getByText('Continue · 1/2')).toBeTruthy();
  expect(screen.queryByText('Night 2')).toBeNull();
  expect(screen.getByRole('checkbox', { checked: true, name: '1. Night 3' })).toBeTruthy();
  fireEvent.press(screen.getByLabelText('2. Night 4'));
  expect(onToggleEpisode).toHaveBeenCalledWith(1, 4);
});

test('an episode that airs while its season is open can be ticked then', () => {
  jest.useFakeTimers({ now: new Date('2026-03-04T20:50:00Z') });
  const season = { season_number: 1, episode_count: 1 };
  const episode = { ...episodes[0]!, airstamp: '2026-03-04T21:00:00Z', air_date: '2026-03-04' };
  render(
    <SeasonsSection
      seasons={[season]}
      watchedEpisodes={[]}
      busySeasonNumber={null}
      expandedSeason={1}
      seasonEpisodes={{ 1: mapEpisodesForDisplaySeason(season, [episode]) }}
      details={{ id: 1, status: 'Returning Series' }}
      onToggleEpisode={jest.fn()}
    />,
  );
  fireEvent.press(screen.getByText('Season 1'));
  expect(screen.getByText('In 10 min')).toBeTruthy();
  expect(screen.queryByRole('checkbox')).toBeNull();
  act(() => jest.advanceTimersByTime(12 * 60_000));
  expect(screen.getByText('2 min ago')).toBeTruthy();
  expect(screen.getByRole('checkbox', { name: '1. Night 1' })).toBeTruthy();
  jest.useRealTimers();
});

test.each([
  [['S1E1'], 'Season 1: Mark as watched'],
  [['S1E1', 'S1E2'], 'Season 1: Mark as unwatched'],
])('with %j of two aired episodes ticked the ring reads "%s"', (watchedEpisodes, name) => {
  render(
    <SeasonsSection
      seasons={[{ season_number: 1, episode_count: 4 }]}
      watchedEpisodes={watchedEpisodes}
      busySeasonNumber={null}
      expandedSeason={null}
      seasonEpisodes={{}}
      details={{ id: 1, status: 'Returning Series', last_episode_to_air: episodes[1] }}
      onToggleEpisode={jest.fn()}
    />,
  );
  expect(screen.getByLabelText(name)).toBeTruthy();
});

test('a long season renders in steps, and a tick renders one row', () => {
  jest.useFakeTimers();
  const season = { season_number: 1, episode_count: 50 };
  const all = Array.from({ length: 50 }, (_, index) => ({
    id: index,
    season_number: 1,
    episode_number: index + 1,
  }));
  const renderName = jest.fn(() => 'Night');
  const shown = mapEpisodesForDisplaySeason(season, all).map((episode) =>
    Object.defineProperty(episode, 'name', { get: renderName }),
  );
  const section = (watchedCount: number) => (
    <SeasonsSection
      seasons={[season]}
      watchedEpisodes={all
        .slice(0, watchedCount)
        .map(({ episode_number }) => `S1E${episode_number}` as const)}
      busySeasonNumber={null}
      expandedSeason={1}
      seasonEpisodes={{ 1: shown }}
      details={{ id: 1, status: 'Ended' }}
      onToggleEpisode={() => {}}
      onEpisodePress={() => {}}
      onCheckAllSeason={() => {}}
    />
  );
  render(section(49));
  fireEvent.press(screen.getByText('Season 1'));
  expect(screen.queryByText('50.')).toBeNull();
  expect(screen.getByText('Check all')).toBeTruthy();
  act(() => jest.advanceTimersByTime(100));
  act(() => jest.advanceTimersByTime(100));
  expect(screen.getByText('50.')).toBeTruthy();

  renderName.mockClear();
  screen.rerender(section(50));
  expect(screen.queryByText('Check all')).toBeNull();
  expect(renderName).toHaveBeenCalledTimes(1);
  jest.useRealTimers();
});
