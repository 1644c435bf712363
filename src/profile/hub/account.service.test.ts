import AsyncStorage from '@react-native-async-storage/async-storage';
import { act, renderHook, waitFor } from '@testing-library/react-native';

import { getLocalUserId } from '@/core/account/currentUser';
import { captureUser } from '@/core/account/userChange';
import { supabase } from '@/core/backend/supabase';
import { getEpoch } from '@/core/loading/epochs';
import { translateToEnglish as t } from '@/i18n/i18n';
import { addLibraryRows } from '@/tracking/libraryWrites';
import { addToLibrary, signInApp } from '@backend/testing/appMember';
import { newClient, newMember, PASSWORD } from '@backend/testing/client';
import {
  holdResponses,
  interceptRequests,
  loseResponses,
  lostConnection,
} from '@backend/testing/requests';
import { expectWarning } from '@backend/testing/warnings';

import { clearLibrary } from './resets';
import { backfillRuntimes } from './runtimePasses';
import { signOut } from './signOut';
import { useProfileHub } from './useProfileHub';

jest.mock('@react-navigation/native', () => ({
  ...jest.requireActual<object>('@react-navigation/native'),
  useNavigation: () => ({ isFocused: () => true }),
  ...jest.requireActual('@backend/testing/focusOnMount'),
}));
jest.mock('@/platform/imagePicker', () => ({
  requestPhotoLibraryPermission: async () => true,
  pickSquareImage: async () => 'data:image/jpeg;base64,/9j/2Q==',
}));
jest.mock('@/platform/notifications', () => ({ hasNotifications: false }));
jest.mock('@/catalog/tmdb', () => ({
  getTvShowDetails: async (id: number) => {
    if (id === 1) throw new Error('Not found');
    return { episode_run_time: [], last_episode_to_air: id === 2 ? { runtime: 24 } : null };
  },
  getMovieDetails: async () => ({ runtime: 0 }),
}));

let userId: string;

beforeEach(async () => {
  userId = await signInApp();
});

test('a photo that is changed while the profile reloads stays', async () => {
  const { result } = renderHook(useProfileHub);
  await waitFor(() => expect(result.current.isLoading).toBe(false));
  const read = holdResponses('GET', '/profiles');
  const reload = result.current.reload();
  await read.arrival;
  await act(() => result.current.changeAvatarQuick.run());
  read.release();
  await act(() => reload);
  expect(result.current.profile.avatar_url).toMatch(userId);
});

test('missing runtimes are filled in rounds, and the watch time follows each', async () => {
  await addLibraryRows(
    (['tv', 'movie'] as const).flatMap((media_type) =>
      Array.from({ length: 45 }, (_, index) => ({
        user_id: userId,
        tmdb_id: index + 1,
        media_type,
        watched_count: Number(index === 1),
      })),
    ),
    { isImport: true },
  );
  // Like the hub, every new figure starts the passes again.
  const start = () => backfillRuntimes(userId, { hasLeft: () => false, onFilled });
  const onFilled = jest.fn((_figures: object) => void start());
  await Promise.all([start(), start()]);

  expect(onFilled).toHaveBeenCalledTimes(2);
  const watchTime = expect.objectContaining({ tvMinutes: 24, movieMinutes: 114 });
  expect(onFilled).toHaveBeenLastCalledWith({ watchTime, networks: [] });
  const { data } = await supabase.from('watchlist').select('episode_runtime, runtime');
  const minutes = data!.map((row) => row.episode_runtime ?? row.runtime);
  const count = (wanted: number | null) => minutes.filter((value) => value === wanted).length;
  expect([24, 42, 114, null].map(count)).toEqual([1, 43, 45, 1]);
}, 60_000);

test('clearing the library reports what it deleted', async () => {
  const { tmdb_id } = await addToLibrary(userId);
  await addToLibrary(userId);
  await supabase
    .from('comments')
    .insert({ user_id: userId, tmdb_id, media_type: 'tv', body: 'Hi' });
  expect(await clearLibrary(t)).toBe('Removed 2 titles, 1 comment.');
  expect(await clearLibrary(t)).toBe('Library already empty.');
});

test('a reset whose response is lost still makes the screens reload', async () => {
  const epoch = getEpoch('watchlist');
  const restore = loseResponses('POST', '/clear_library');
  await expect(clearLibrary(t)).rejects.toBeDefined();
  restore();
  expect(getEpoch('watchlist')).toBeGreaterThan(epoch);
});

test('signing out works offline and leaves nothing for the next user', async () => {
  const keys = [
    'vondrel:recentSearches',
    'vondrel:badge_reward_queue_v1',
    'vondrel_weekly_goal_v1',
  ];
  for (const key of keys) await AsyncStorage.setItem(key, '[]');
  const isSameUser = captureUser();
  expectWarning('TypeError: Network request failed');
  const restore = interceptRequests('POST', '/logout', lostConnection);
  await signOut();
  restore();

  expect(await getLocalUserId()).toBeNull();
  expect(isSameUser()).toBe(false);
  for (const key of keys) expect(await AsyncStorage.getItem(key)).toBeNull();
});

test("signing out leaves the member's other devices signed in", async () => {
  const phone = newClient();
  const { email } = await newMember(phone);
  await supabase.auth.signInWithPassword({ email, password: PASSWORD });
  await signOut();
  expect(await getLocalUserId()).toBeNull();
  expect((await phone.auth.getUser()).data.user).toMatchObject({ email });
});
