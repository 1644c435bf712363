import { useNavigation } from '@react-navigation/native';
import { useEffect, useState, useSyncExternalStore } from 'react';

import { requireLocalUserId } from '@/core/account/currentUser';
import {
  getPerformanceDiagnosticsCache,
  getPerformanceDiagnosticsEnabled,
  subscribePerformanceDiagnostics,
} from '@/core/account/diagnosticsFlag';
import { createSignal, readBeside } from '@/core/async/signal';
import { readStoredSession } from '@/core/backend/storedSession';
import type { GateOptions } from '@/core/loading/freshness';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { useLoad } from '@/core/loading/useLoad';
import { MINUTE_MS } from '@/core/values/calendarDay';
import { useAction } from '@/core/writing/useAction';
import { seedAcknowledgedLevel } from '@/gamification/xp/levelAcknowledgement';
import type { PartialXpProgress } from '@/gamification/xp/levels';
import { getXpProgress, listLevelConfig } from '@/gamification/xp/xpService';
import { getGoalStats } from '@/goals/goalStats';
import { useTranslation } from '@/i18n/useTranslation';
import { showDialog } from '@/platform/dialog';
import { shownFields } from '@/profile/edit/savedProfile';
import {
  emptyProfile,
  getMyProfile,
  pickAndUploadAvatar,
  type ProfileRecord,
} from '@/profile/profileRecord';
import { getTopNetworks } from '@/social/profile/topNetworks';
import { canSeeTaste, fetchAiAccessState } from '@/taste/aiAccess';
import { emptyTasteProfile, fetchTasteProfile } from '@/tracking/tasteProfile';

import {
  getActivityStats,
  getFavoriteCounts,
  getFollowedEntityCounts,
  getLibraryCounts,
  getSocialCounts,
  getWatchTimeStats,
} from './profileStats';
import { backfillRuntimes } from './runtimePasses';

export type HubData = Awaited<ReturnType<typeof loadProfileHub>>;
export type ProfileHub = ReturnType<typeof useProfileHub>;

const GATE: GateOptions = {
  ttlMs: 5 * MINUTE_MS,
  domains: [
    'watchlist',
    'watchLog',
    'ratings',
    'comments',
    'lists',
    'video_playlists',
    'follows',
    'goals',
  ],
};

const NOTHING_LOADED: HubData = {
  profile: emptyProfile(),
  watchTime: {
    totalEpisodesWatched: 0,
    moviesWatched: 0,
    tvMinutes: 0,
    movieMinutes: 0,
    totalWatchMinutes: 0,
    monthWatchMinutes: 0,
    completedGoalWeeks: 0,
  },
  activity: { streakDays: 0, weeklyActiveDays: 0, weeklyGoalPct: 0 },
  social: { following: 0, followers: 0, comments: 0 },
  library: {
    watchlistMovies: 0,
    watchlistShows: 0,
    ratings: 0,
    reviews: 0,
    lists: 0,
    playlists: 0,
    comments: 0,
  },
  favorites: { movies: 0, shows: 0 },
  followed: { actors: 0, directors: 0, studios: 0, networks: 0 },
  taste: emptyTasteProfile(),
  progress: null,
  levels: [],
  networks: [],
  showsAi: false,
};

/** Only the profile row can fail it; every other read falls back to nothing. */
async function loadProfileHub(userId: string, firstLevelTitle: string) {
  const firstLevel: PartialXpProgress = { total_xp: 0, level: 1, title: firstLevelTitle };
  return allFields({
    profile: getMyProfile(userId),
    watchTime: getWatchTimeStats(),
    activity: getActivityStats(),
    social: getSocialCounts(userId),
    library: getLibraryCounts(userId),
    favorites: getFavoriteCounts(userId),
    followed: getFollowedEntityCounts(userId),
    taste: fetchTasteProfile().catch(emptyTasteProfile),
    progress: getXpProgress().then(
      (progress) => progress ?? firstLevel,
      () => null,
    ),
    levels: listLevelConfig().catch(() => []),
    networks: getTopNetworks(userId),
    showsAi: fetchAiAccessState().then(canSeeTaste),
  });
}

const withProfile = (hub: HubData, patch: Partial<ProfileRecord>): HubData => ({
  ...hub,
  profile: { ...hub.profile, ...patch },
});

/** `Promise.all` for the fields of an object. */
async function allFields<Reads extends object>(reads: Reads) {
  const fields = Object.entries(reads).map(async ([name, read]) => [name, await read]);
  return Object.fromEntries(await Promise.all(fields)) as {
    [Name in keyof Reads]: Awaited<Reads[Name]>;
  };
}

function useDiagnosticsFlag(): boolean {
  useFocusLoad(getPerformanceDiagnosticsEnabled, { tag: '[Profile] diagnostics flag failed:' });
  return useSyncExternalStore(subscribePerformanceDiagnostics, getPerformanceDiagnosticsCache);
}

export function useProfileHub() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const user = useLoad(readStoredSession).data?.user;
  const showsDiagnostics = useDiagnosticsFlag();
  const [goalsCompleted, setGoalsCompleted] = useState(0);
  // Of this hub alone: a save that ends late must not reach the next user's.
  const [profileChanged] = useState(() => createSignal<Partial<ProfileRecord>>());

  const load = useFocusLoad(
    async () => {
      // It syncs the goal store first, so the hub does not wait for it.
      getGoalStats().then(
        (stats) => setGoalsCompleted(stats.goalsCompleted),
        () => {},
      );
      const userId = await requireLocalUserId();
      const read = () => loadProfileHub(userId, t('profile.levelDefaultTitle'));
      return readBeside(profileChanged.subscribe, read, withProfile);
    },
    { tag: '[Profile] load failed:', gate: GATE, initial: NOTHING_LOADED },
  );
  const { data, reload } = load;

  function patchProfile(patch: Partial<ProfileRecord>) {
    profileChanged.emit(patch);
    load.setData((shown) => withProfile(shown, patch));
  }

  const changeAvatarQuick = useAction(async () => pickAndUploadAvatar(await requireLocalUserId()), {
    tag: '[Profile] photo change failed:',
    onSuccess: (url) => url && patchProfile({ avatar_url: url }),
    onError: (message) => showDialog(t('editProfile.errors.updatePhoto'), message),
  });

  function openEditProfile() {
    navigation.navigate('EditProfile', {
      userId: user?.id,
      username: data.profile.username,
      avatarUrl: data.profile.avatar_url,
      onSaved: (saved) => patchProfile(shownFields(saved)),
    });
  }

  function openBackdropPicker() {
    navigation.navigate('BackdropPicker', {
      userId: user?.id,
      currentPath: data.profile.backdrop_path,
      onSaved: ({ backdropPath, title }) =>
        patchProfile({ backdrop_path: backdropPath, backdrop_title: title }),
    });
  }

  // Every completed load brings a new object here; a patch of the profile does not.
  const { watchTime, progress } = data;
  const userId = user?.id;
  useEffect(() => {
    if (!userId || watchTime === NOTHING_LOADED.watchTime) return;
    if (progress) void seedAcknowledgedLevel(userId, progress.level);
    void backfillRuntimes(userId, { hasLeft: () => !navigation.isFocused(), reload });
  }, [userId, watchTime, progress, navigation, reload]);

  return {
    ...load,
    user,
    goalsCompleted,
    showsDiagnostics,
    changeAvatarQuick,
    openEditProfile,
    openBackdropPicker,
  };
}
