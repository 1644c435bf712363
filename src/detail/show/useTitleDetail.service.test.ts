import { act, renderHook, waitFor } from '@testing-library/react-native';
import { AppState, type AppStateStatus } from 'react-native';

import { getMovieDetails, getSeasonEpisodes, getTvShowDetails } from '@/catalog/tmdb';
import { supabase } from '@/core/backend/supabase';
import { HOUR_MS } from '@/core/values/calendarDay';
import { showDialog } from '@/platform/dialog';
import { addToLibrary, signInApp } from '@backend/testing/appMember';
import { badRequest, interceptRequests } from '@backend/testing/requests';
import { expectWarning } from '@backend/testing/warnings';

import { useTitleDetail } from './useTitleDetail';

jest.mock('@react-navigation/native', () => ({
  createNavigationContainerRef: () => ({ isReady: () => false }),
  ...jest.requireActual('@backend/testing/focusOnMount'),
  useNavigation: () => ({ isFocused: () => true }),
}));
jest.mock('@/catalog/tmdb', () => ({
  getCachedDetails: () => null,
  getMovieDetails: jest.fn(),
  getSeasonEpisodes: jest.fn(),
  getTvShowDetails: jest.fn(),
}));
jest.mock('@/catalog/tvmaze', () => ({
  enrichEpisodesWithAirStamps: async (_id: number, episodes: object[]) => episodes,
}));
jest.mock('@/platform/dialog', () => ({ showDialog: jest.fn() }));

test('a title that could not be loaded is loaded again on request', async () => {
  await signInApp();
  const film = { tmdb_id: 710_002, media_type: 'movie', title: 'Marlow' } as const;
  jest.mocked(getMovieDetails).mockRejectedValueOnce(new Error('offline'));
  expectWarning(
    '[ShowDetail] catalogue read failed: offline',
    '[ShowDetail] tabs failed: featuredVideos refused',
  );
  const restore = interceptRequests('GET', '/featured_videos', badRequest);
  const { result } = renderHook(() => useTitleDetail(film, jest.fn()));
  const failed = { isLoading: false, areVideosLoading: false, details: null };
  await waitFor(() => expect(result.current).toMatchObject(failed));
  expect(showDialog).toHaveBeenCalledTimes(1);
  restore();

  const details = { id: film.tmdb_id, title: 'Marlow' };
  jest.mocked(getMovieDetails).mockResolvedValue(details);
  act(() => result.current.reload());
  expect(result.current.isLoading).toBe(true);
  await waitFor(() =>
    expect(result.current).toMatchObject({ isLoading: false, details, featuredVideos: [] }),
  );
});

test('a page left open for long shows the new episodes, and the ticks of other devices', async () => {
  const returns: ((state: AppStateStatus) => void)[] = [];
  jest.spyOn(AppState, 'addEventListener').mockImplementation((_event, listener) => {
    returns.push(listener);
    return { remove: () => {} };
  });
  const airs = (count: number) => {
    const season = { season_number: 1, episode_count: count };
    const last = { season_number: 1, episode_number: count, air_date: '2024-05-01' };
    const list = Array.from({ length: count }, (_, index) => ({
      ...last,
      episode_number: index + 1,
    }));
    jest
      .mocked(getTvShowDetails)
      .mockResolvedValue({ id: 1, seasons: [season], last_episode_to_air: last });
    jest.mocked(getSeasonEpisodes).mockResolvedValue(list);
  };
  airs(2);
  const row = await addToLibrary(await signInApp(), {
    watched_episodes: ['S1E1'],
    watched_count: 1,
  });
  const { result } = renderHook(() => useTitleDetail(row, jest.fn()));
  await waitFor(() => expect(result.current.seasons).toHaveLength(1));
  act(() => result.current.toggleSeason(1));
  await waitFor(() => expect(result.current.seasonEpisodes[1]).toHaveLength(2));

  airs(3);
  const watched_episodes = ['S1E1', 'S1E2'];
  await supabase.from('watchlist').update({ watched_episodes, watched_count: 2 }).eq('id', row.id);
  jest.spyOn(Date, 'now').mockReturnValue(Date.now() + 13 * HOUR_MS);
  // The phone is not online again at once.
  jest.mocked(showDialog).mockClear();
  jest.mocked(getTvShowDetails).mockRejectedValueOnce(new Error('offline'));
  expectWarning('[ShowDetail] catalogue read failed: offline');
  const returnToApp = () => act(async () => returns.forEach((listener) => listener('active')));
  await returnToApp();
  expect(showDialog).not.toHaveBeenCalled();
  await returnToApp();
  await waitFor(() => expect(result.current.seasonEpisodes[1]).toHaveLength(3));
  await waitFor(() => expect(result.current.shownKeys).toEqual(watched_episodes));
  jest.restoreAllMocks();
});
