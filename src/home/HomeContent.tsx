import { useNavigation } from '@react-navigation/native';
import { StyleSheet, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { useAppWidth } from '@/platform/useAppWidth';
import { useSessionsOnFocus } from '@/playback/liveSessions';
import { HomeTasteCard } from '@/taste/HomeTasteCard';
import { Card } from '@/ui/list/Card';
import { CrossFade } from '@/ui/motion/CrossFade';
import { EmptyState } from '@/ui/states/EmptyState';
import { ErrorState } from '@/ui/states/ErrorState';
import { spacing } from '@/ui/theme/theme';

import { type HomeData, MAX_UP_NEXT } from './homeData';
import { openLibrarySegment } from './homeLinks';
import {
  RailSkeleton,
  ReleaseCardSkeleton,
  TrailerCardSkeleton,
  UpNextCardSkeleton,
} from './HomeSkeletons';
import { JourneyCard } from './JourneyCard';
import { ACTIVITY_CARD_WIDTH, UP_NEXT_POSTER, WIDE_PICTURE } from './rails/cardSizes';
import { HomeRail, HomeSection, HomeSectionHeader } from './rails/HomeRail';
import { TimelineCard } from './rails/TimelineCard';
import { RecentReleaseCard, TrailerCard, UpNextCard } from './rails/titleCards';
import { TrackCard } from './rails/TrackCard';
import type { Home } from './useHome';

const MAX_CONTINUE_CARDS = 15;

const byId = ({ id }: { id: string }) => id;
const byKey = ({ key }: { key: string }) => key;

type Props = { home: Home; data: HomeData; onSeeUpcoming: () => void };

/** Home's cards and rails, top to bottom. */
export function HomeContent({ home, data, onSeeUpcoming }: Props) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  useSessionsOnFocus();
  const { total, continueRows, upNextItems } = data;
  const recent = home.recent.data ?? [];
  const { videos, activity } = home;
  const isRecentLoading = home.recent.isLoading && !home.recent.data;
  const isLibraryEmpty = total === 0 && activity.data?.length === 0;
  // Each asks for a whole season. Two more than fit on the screen, so that the first swipe doesn't stop short.
  const firstTrackCards = Math.ceil(useAppWidth() / WIDE_PICTURE.width) + 2;
  const explore = { label: t('home.exploreTitles'), onPress: () => navigation.navigate('Explore') };

  function openTrailerHub() {
    home.clearTrailerCount();
    navigation.navigate('Library', { screen: 'TrailerHub', initial: false });
  }

  return (
    <>
      <View style={styles.cards}>
        <HomeTasteCard state={home.taste} />
        <JourneyCard
          continueCount={continueRows.length}
          counts={home.counts}
          goal={home.goal}
          onTrailers={openTrailerHub}
        />

        {isLibraryEmpty && (
          <Card>
            <EmptyState
              icon="sparkles-outline"
              iconSize={26}
              iconColor="primary"
              title={t('home.libraryEmptyTitle')}
              message={t('home.libraryEmptySub')}
              action={explore}
              style={styles.empty}
            />
          </Card>
        )}

        {continueRows.length > 0 && (
          <HomeSection
            title={t('home.continueTracking')}
            onSeeAll={() => openLibrarySegment(navigation, 'continue')}
          >
            <HomeRail
              items={continueRows.slice(0, MAX_CONTINUE_CARDS)}
              keyOf={byId}
              firstCards={firstTrackCards}
              renderCard={(row) => (
                <TrackCard
                  row={row}
                  askAi={home.askAi}
                  isChecking={home.busyId === row.id}
                  onCheck={home.quickCheck}
                  onTicked={home.reloadAfterPlayback}
                />
              )}
            />
          </HomeSection>
        )}

        <HomeSection
          title={t('home.upNext')}
          onSeeAll={upNextItems.length ? onSeeUpcoming : undefined}
        >
          {upNextItems.length ? (
            <HomeRail
              items={upNextItems.slice(0, MAX_UP_NEXT)}
              keyOf={byKey}
              pageWidth={UP_NEXT_POSTER.width}
              renderCard={(item) => <UpNextCard item={item} />}
            />
          ) : home.isUpNextLoading ? (
            <RailSkeleton card={UpNextCardSkeleton} count={3} />
          ) : data.lacksDigitalDates ? (
            <ErrorState inline message={t('watchlist.loadError')} onRetry={home.main.reload} />
          ) : (
            <EmptyState
              message={t('home.upNextEmpty')}
              action={isLibraryEmpty ? undefined : explore}
              style={styles.empty}
            />
          )}
        </HomeSection>

        {(isRecentLoading || recent.length > 0) && (
          <HomeSection title={t('home.recentlyReleased')}>
            <CrossFade
              loading={isRecentLoading}
              skeleton={<RailSkeleton card={ReleaseCardSkeleton} count={4} />}
            >
              <HomeRail
                items={recent}
                keyOf={byKey}
                renderCard={(item) => <RecentReleaseCard item={item} />}
              />
            </CrossFade>
          </HomeSection>
        )}

        {videos.data?.length !== 0 && (
          <HomeSection title={t('home.newInTvCinema')} onSeeAll={openTrailerHub}>
            <CrossFade
              loading={videos.isLoading}
              skeleton={<RailSkeleton card={TrailerCardSkeleton} count={3} />}
            >
              {videos.data ? (
                <HomeRail
                  items={videos.data}
                  keyOf={byId}
                  renderCard={(video) => <TrailerCard video={video} />}
                />
              ) : (
                <ErrorState inline message={t('trailers.loadError')} onRetry={videos.reload} />
              )}
            </CrossFade>
          </HomeSection>
        )}
      </View>

      {activity.data?.length !== 0 && (
        <View style={styles.activity}>
          <HomeSectionHeader
            title={t('home.yourActivity')}
            subtitle={t('home.activitySubtitle')}
            onSeeAll={() =>
              navigation.navigate('Library', {
                screen: 'ActivityScreen',
                params: { filter: 'all' },
                initial: false,
              })
            }
          />
          {activity.data ? (
            <HomeRail
              items={activity.data}
              keyOf={byKey}
              pageWidth={ACTIVITY_CARD_WIDTH}
              renderCard={(group) => <TimelineCard group={group} />}
            />
          ) : (
            <ErrorState inline message={t('activity.loadError')} onRetry={activity.reload} />
          )}
        </View>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  cards: { gap: spacing.md, paddingHorizontal: spacing.lg },
  empty: { paddingTop: spacing.xs, gap: spacing.md },
  activity: { marginTop: spacing.lg },
});
