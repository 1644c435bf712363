import { act, renderHook } from '@testing-library/react-native';

import { useJumpSelection } from './useJumpSelection';

test('a jump that is called off leaves the choice where it was', () => {
  const episodes = [1, 2, 3].map((number) => ({
    season_number: 1,
    episode_number: number,
    display_season_number: 1,
    display_episode_number: number,
  }));
  const source = {
    seasons: [{ season_number: 1, episode_count: 3 }],
    seasonEpisodes: { 1: episodes },
    details: { status: 'Ended' },
    onRequestSeasonEpisodes: jest.fn(),
  };
  const open = { ...source, watchedKeys: [] as string[], initialEpisode: 1, isJumping: false };
  const { result, rerender } = renderHook(useJumpSelection, { initialProps: open });
  act(() => result.current.selectEpisode(2));
  // The ticks show while the member is asked when, and go again.
  rerender({ ...open, watchedKeys: ['S1E1', 'S1E2'], initialEpisode: 3, isJumping: true });
  rerender(open);
  expect(result.current.episode).toBe(2);
  rerender({ ...open, initialEpisode: 3 });
  expect(result.current.episode).toBe(3);
});

test('a list is loading until it is there or has failed, and one that the page drops is requested again', () => {
  const onRequestSeasonEpisodes = jest.fn();
  const open = { isJumping: false, onRequestSeasonEpisodes };
  const { result, rerender } = renderHook(useJumpSelection, {
    initialProps: { ...open, seasonEpisodes: {} },
  });
  expect(result.current.isLoading).toBe(true);
  rerender({ ...open, seasonEpisodes: { 1: [] } });
  expect(result.current.isLoading).toBe(false);
  expect(onRequestSeasonEpisodes.mock.calls).toEqual([[1]]);
  rerender({ ...open, seasonEpisodes: {} });
  expect(onRequestSeasonEpisodes).toHaveBeenCalledTimes(2);
});
