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
import type { LoadContext } from '@/core/loading/loader';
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
import { canSeeTaste, readAiAccessState } from '@/taste/aiAccess';
import { fetchTasteProfile } from '@/taste/tasteProfile';

import {
  getActivityStats,
  getFavoriteCounts,
  getFollowedEntityCounts,
  getLibraryCounts,
  getSocialCounts,
  getWatchTimeStats,
} from './profileStats';
import { backfillRuntimes } from './runtimePasses';

/** A part that was never read is undefined. */
export type HubData = Awaited<ReturnType<typeof readHub>>;
export type ProfileHub = ReturnType<typeof useProfileHub>;

const TTL_MS = 5 * MINUTE_MS;
const GATE: GateOptions = {
  ttlMs: TTL_MS,
  domains: ['watchlist', 'watchLog', 'ratings', 'comments', 'lists', 'video_playlists', 'follows'],
};

const NOTHING_READ: HubData = {};
const NO_PROFILE = emptyProfile();

function readHub(readParts: LoadContext['readParts'], userId: string, firstLevelTitle: string) {
  const firstLevel: PartialXpProgress = { total_xp: 0, level: 1, title: firstLevelTitle };
  return readParts({
    profile: getMyProfile(userId),
    watchTime: getWatchTimeStats(),
    activity: getActivityStats(),
    social: getSocialCounts(userId),
    library: getLibraryCounts(userId),
    favorites: getFavoriteCounts(userId),
    followed: getFollowedEntityCounts(userId),
    taste: fetchTasteProfile(),
    progress: getXpProgress().then((progress) => progress ?? firstLevel),
    levels: listLevelConfig(),
    networks: getTopNetworks(userId),
    showsAi: readAiAccessState().then(canSeeTaste),
  });
}

const withProfile = (hub: HubData, patch: Partial<ProfileRecord>): HubData => ({
  ...hub,
  profile: hub.profile && { ...hub.profile, ...patch },
});

function useDiagnosticsFlag(): boolean {
  useFocusLoad(getPerformanceDiagnosticsEnabled, { tag: '[Profile] diagnostics flag failed:' });
  return useSyncExternalStore(subscribePerformanceDiagnostics, getPerformanceDiagnosticsCache);
}

export function useProfileHub() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const user = useLoad(readStoredSession).data?.user;
  const showsDiagnostics = useDiagnosticsFlag();
  // Of this hub alone: a save that ends late must not reach the next user's.
  const [profileChanged] = useState(() => createSignal<Partial<ProfileRecord>>());

  const load = useFocusLoad(
    async ({ readParts }) => {
      const userId = await requireLocalUserId();
      const read = () => readHub(readParts, userId, t('profile.levelDefaultTitle'));
      return readBeside(profileChanged.subscribe, read, withProfile);
    },
    { tag: '[Profile] load failed:', gate: GATE, followsWrites: true, initial: NOTHING_READ },
  );
  // By itself, as it syncs the goal store first: the hub neither waits for it nor follows its writes.
  const goals = useFocusLoad(() => getGoalStats(), {
    tag: '[Profile] goals failed:',
    gate: { ttlMs: TTL_MS, domains: ['goals'] },
  });
  const { data, setData } = load;
  const profile = data.profile ?? NO_PROFILE;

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
      username: profile.username,
      avatarUrl: profile.avatar_url,
      onSaved: (saved) => patchProfile(shownFields(saved)),
    });
  }

  function openBackdropPicker() {
    navigation.navigate('BackdropPicker', {
      userId: user?.id,
      currentPath: profile.backdrop_path,
      onSaved: ({ backdropPath, title }) =>
        patchProfile({ backdrop_path: backdropPath, backdrop_title: title }),
    });
  }

  // Every completed load brings a new object here; a patch of the profile does not.
  const { watchTime, progress } = data;
  const userId = user?.id;
  useEffect(() => {
    if (!userId) return;
    if (progress) void seedAcknowledgedLevel(userId, progress.level);
    if (!watchTime) return;
    void backfillRuntimes(userId, {
      hasLeft: () => !navigation.isFocused(),
      onFilled: (figures) => setData((shown) => ({ ...shown, ...figures })),
    });
  }, [userId, watchTime, progress, navigation, setData]);

  return {
    ...load,
    profile,
    user,
    goalsCompleted: goals.data?.goalsCompleted,
    refresh() {
      void goals.reload();
      return load.refresh();
    },
    showsDiagnostics,
    changeAvatarQuick,
    openEditProfile,
    openBackdropPicker,
  };
}
