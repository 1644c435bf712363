import { act, renderHook, waitFor } from '@testing-library/react-native';

import { getMovieDetails } from '@/catalog/tmdb';
import { showDialog } from '@/platform/dialog';
import { signInApp } from '@backend/testing/appMember';
import { badRequest, interceptRequests } from '@backend/testing/requests';
import { expectWarning } from '@backend/testing/warnings';

import { useTitleDetail } from './useTitleDetail';

jest.mock('@react-navigation/native', () => ({
  createNavigationContainerRef: () => ({ isReady: () => false }),
  useFocusEffect: (effect: () => void) => jest.requireActual('react').useEffect(effect, [effect]),
  useNavigation: () => ({ isFocused: () => true }),
}));
jest.mock('@/catalog/tmdb', () => ({ getCachedDetails: () => null, getMovieDetails: jest.fn() }));
jest.mock('@/platform/dialog', () => ({ showDialog: jest.fn() }));

test('a title that could not be loaded is loaded again on request', async () => {
  await signInApp();
  const film = { tmdb_id: 710_002, media_type: 'movie', title: 'Marlow' } as const;
  jest.mocked(getMovieDetails).mockRejectedValueOnce(new Error('offline'));
  expectWarning('[ShowDetail] tabs failed: featuredVideos refused');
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
