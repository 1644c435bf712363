import { useNavigation } from '@react-navigation/native';
import { StyleSheet, View } from 'react-native';
import Animated, { type SharedValue, useSharedValue } from 'react-native-reanimated';

import { LevelCard } from '@/gamification/xp/LevelCard';
import { useTranslation } from '@/i18n/useTranslation';
import { AppRefreshControl } from '@/ui/list/AppRefreshControl';
import { CrossFade } from '@/ui/motion/CrossFade';
import { useScreenTopInset, useTabBarInset } from '@/ui/screen/insets';
import { Screen } from '@/ui/screen/Screen';
import { ErrorState } from '@/ui/states/ErrorState';
import { useTabBarScrollWorklet } from '@/ui/tabBar/useTabBarScroll';
import { spacing } from '@/ui/theme/theme';

import { HubRows } from './HubRows';
import { ProfileHeader, SocialPanel } from './ProfileHeader';
import { ProfileLoadingSkeleton } from './ProfileLoadingSkeleton';
import { StatsPanel, WatchTimeCard } from './StatsPanels';
import { TasteProfileCard } from './TasteProfileCard';
import { type ProfileHub, useProfileHub } from './useProfileHub';

/** The Profile tab's first screen: who the user is, their figures, and the way to everything else. */
export function ProfileScreen() {
  const hub = useProfileHub();
  const scrollY = useSharedValue(0);
  const tabBar = useTabBarScrollWorklet('Profile', scrollY);
  const topInset = useScreenTopInset(0);
  const paddingBottom = useTabBarInset();

  return (
    <Screen edgeToEdge>
      <Animated.ScrollView
        {...tabBar}
        scrollEventThrottle={16}
        showsVerticalScrollIndicator={false}
        contentContainerStyle={{ paddingBottom }}
        refreshControl={
          <AppRefreshControl
            refreshing={hub.isRefreshing}
            onRefresh={hub.refresh}
            progressViewOffset={topInset}
          />
        }
      >
        <CrossFade
          loading={hub.isLoading}
          skeleton={<ProfileLoadingSkeleton topInset={topInset} />}
        >
          <HubContent hub={hub} scrollY={scrollY} />
        </CrossFade>
      </Animated.ScrollView>
    </Screen>
  );
}

function HubContent({ hub, scrollY }: { hub: ProfileHub; scrollY: SharedValue<number> }) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const { progress, levels, watchTime, networks, taste } = hub.data;

  return (
    <>
      <ProfileHeader hub={hub} scrollY={scrollY} />
      {(!!hub.error || !hub.data.profile) && (
        <ErrorState inline message={t('editProfile.errors.loadProfile')} onRetry={hub.refresh} />
      )}
      <View style={styles.panels}>
        <LevelCard
          progress={progress}
          levels={levels}
          loading={hub.isLoading}
          error={!progress}
          onPressHistory={() => navigation.navigate('XpHistory')}
        />
        <SocialPanel hub={hub} />
        {hub.profile.show_watch_time && <WatchTimeCard stats={watchTime} networks={networks} />}
        <StatsPanel data={hub.data} goalsCompleted={hub.goalsCompleted} />
        <TasteProfileCard
          profile={taste}
          moviesWatched={watchTime?.moviesWatched}
          episodesWatched={watchTime?.totalEpisodesWatched}
          onRetry={hub.refresh}
        />
        <HubRows hub={hub} />
      </View>
    </>
  );
}

const styles = StyleSheet.create({ panels: { gap: 20, paddingHorizontal: spacing.lg } });
