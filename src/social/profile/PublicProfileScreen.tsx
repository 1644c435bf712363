import { useNavigation } from '@react-navigation/native';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { posterUrl } from '@/catalog/images';
import type { GateOptions } from '@/core/loading/freshness';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { useRouteParams } from '@/core/navigation';
import { HOUR_MS } from '@/core/values/calendarDay';
import { useAction } from '@/core/writing/useAction';
import { CHEVRON_BACK } from '@/i18n/directionIcons';
import { useTranslation } from '@/i18n/useTranslation';
import { showDialog } from '@/platform/dialog';
import { setFollowing } from '@/social/follows/follows';
import { useFollowChanges } from '@/social/follows/useFollowChanges';
import { BlurCircleButton } from '@/ui/controls/BlurCircleButton';
import { ScrollPage } from '@/ui/list/List';
import { ProfileBackdrop } from '@/ui/pictures/ProfileBackdrop';
import { useScreenTopInset } from '@/ui/screen/insets';
import { Screen } from '@/ui/screen/Screen';
import { ScreenHeader } from '@/ui/screen/ScreenHeader';
import { ErrorState } from '@/ui/states/ErrorState';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';

import { PUBLIC_PROFILE_DEMO } from './demoProfile';
import { CompatibilityCard, StatCards, TopNetworks, WatchingDna } from './ProfileFigures';
import { ProfileHero } from './ProfileHero';
import { BadgeGrid, TitleRail } from './ProfileShelves';
import {
  fetchPublicProfile,
  getFollowPrivacy,
  type ProfileStub,
  seedPublicProfile,
  withFollow,
} from './publicProfile';
import { getTopNetworks } from './topNetworks';

declare global {
  interface RouteParams {
    PublicProfile: { username?: string | null; profile?: ProfileStub } | undefined;
  }
}

const COVER_HEIGHT = 168;

/** The viewer's own figures are among those that change, and what both have in common. */
const GATE: GateOptions = {
  ttlMs: HOUR_MS,
  domains: ['follows', 'watchlist', 'watchLog', 'ratings'],
};

function usePublicProfile() {
  const { t } = useTranslation();
  const params = useRouteParams('PublicProfile');
  const username = (params?.username || params?.profile?.username || '').trim();
  const userId = params?.profile?.id?.trim() ?? '';
  const isReal = !!(username || userId);
  const load = useFocusLoad(
    ({ readParts }) => {
      const profile = fetchPublicProfile(username, { userId });
      return readParts({
        profile,
        privacy: profile.then((found) => getFollowPrivacy(found?.id)),
        topNetworks: profile.then((found) =>
          found?.showWatchTime ? getTopNetworks(found.id) : [],
        ),
      });
    },
    {
      tag: '[publicProfile] load failed:',
      key: [username, userId],
      enabled: isReal,
      gate: GATE,
    },
  );
  const [demo, setDemo] = useState(PUBLIC_PROFILE_DEMO);
  const seed = isReal ? seedPublicProfile({ ...params?.profile, username }) : demo;
  const { profile: loaded, privacy, topNetworks } = load.data ?? {};
  const base = loaded === undefined ? seed : loaded;
  const profile = base && { ...base, ...privacy, topNetworks: topNetworks ?? base.topNetworks };

  useFollowChanges((id, isFollowing) =>
    load.setData((shown) =>
      shown.profile?.id === id
        ? { ...shown, profile: withFollow(shown.profile, isFollowing) }
        : shown,
    ),
  );
  const follow = useAction((wanted: boolean) => setFollowing(profile?.id, wanted), {
    tag: '[publicProfile] follow failed:',
    onError: (message) =>
      showDialog(
        t('publicProfile.errors.updateFollow'),
        message || t('publicProfile.errors.tryAgain'),
      ),
  });

  function toggleFollow() {
    if (profile?.isDemo) setDemo({ ...profile, isFollowing: !profile.isFollowing });
    else void follow.run(!profile?.isFollowing);
  }

  return {
    profile,
    // A profile that was loaded stays.
    error: loaded ? null : load.error,
    isLoading: load.isLoading,
    isSaving: follow.isBusy,
    toggleFollow,
  };
}

/** A member as the others see them. */
export function PublicProfileScreen() {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const navigation = useNavigation();
  const topInset = useScreenTopInset();
  const { profile, error, isLoading, isSaving, toggleFollow } = usePublicProfile();

  if (!profile?.username || error !== null) {
    const message =
      error === null
        ? t('publicProfile.errors.notFound')
        : error || t('publicProfile.errors.loadFailed');
    return (
      <Screen>
        <ScreenHeader />
        {isLoading ? (
          <Spinner fill size="large" />
        ) : (
          <ErrorState
            message={message}
            retryLabel={t('publicProfile.errors.goBack')}
            onRetry={navigation.goBack}
          />
        )}
      </Screen>
    );
  }

  const cover = posterUrl(profile.backdropPath, 'w780');
  return (
    <Screen edgeToEdge>
      {!cover && <ScreenHeader style={{ marginTop: topInset }} />}
      <ScrollPage
        tab="Profile"
        contentContainerStyle={[styles.page, !!cover && { paddingTop: topInset + 92 }]}
      >
        {!!cover && (
          <View style={[styles.cover, { height: COVER_HEIGHT + topInset }]}>
            <ProfileBackdrop imageUrl={cover} fadeTo={colors.bg} />
          </View>
        )}
        <ProfileHero
          profile={profile}
          isLoading={isLoading}
          isSaving={isSaving}
          onToggleFollow={toggleFollow}
        />
        <StatCards profile={profile} />
        {profile.topNetworks.length > 0 && <TopNetworks networks={profile.topNetworks} />}
        {profile.compatibility && <CompatibilityCard compatibility={profile.compatibility} />}
        {profile.dna.genres.length > 0 && <WatchingDna dna={profile.dna} />}
        <TitleRail heading={t('publicProfile.favoriteMovies')} titles={profile.favoriteMovies} />
        <TitleRail heading={t('publicProfile.favoriteShows')} titles={profile.favoriteShows} />
        <TitleRail
          captioned
          heading={t('publicProfile.recentMovies')}
          titles={profile.recentMovies}
        />
        <TitleRail
          captioned
          heading={t('publicProfile.recentShows')}
          titles={profile.recentShows}
        />
        {profile.badges.length > 0 && <BadgeGrid profile={profile} />}
        {profile.isDemo && (
          <Text variant="caption" color="gray" align="center">
            {t('publicProfile.demoNote')}
          </Text>
        )}
      </ScrollPage>
      {!!cover && (
        <BlurCircleButton
          icon={CHEVRON_BACK}
          accessibilityLabel={t('common.back')}
          onPress={() => navigation.goBack()}
          style={[styles.back, { top: topInset }]}
        />
      )}
      {isLoading && <Spinner style={[styles.spinner, { top: topInset + 10 }]} />}
    </Screen>
  );
}

const styles = StyleSheet.create({
  page: { gap: 20 },
  cover: { position: 'absolute', top: 0, start: 0, end: 0 },
  back: { position: 'absolute', start: spacing.lg },
  spinner: { position: 'absolute', alignSelf: 'center' },
});
