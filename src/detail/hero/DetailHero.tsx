import { type PropsWithChildren, useEffect, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withSpring } from 'react-native-reanimated';

import { posterUrl } from '@/catalog/images';
import type { TitleSocialCounts } from '@/catalog/socialCounts';
import type { MediaType } from '@/core/backend/database';
import { settings } from '@/core/settings';
import { TitlePoster } from '@/detail/TitlePoster';
import { CHEVRON_BACK } from '@/i18n/directionIcons';
import { translate } from '@/i18n/i18n';
import { useTranslation } from '@/i18n/useTranslation';
import { useAddToList } from '@/lists/addToList/AddToListProvider';
import { showDialog } from '@/platform/dialog';
import { lightImpact } from '@/platform/haptics';
import { shareText } from '@/platform/shareText';
import { BlurCircleButton } from '@/ui/controls/BlurCircleButton';
import { animateListChange, DURATION, SCALE, SPRING, STAGGER } from '@/ui/motion/motion';
import { EnteringView } from '@/ui/motion/StaggerItem';
import { useScreenTopInset } from '@/ui/screen/insets';
import { ErrorState } from '@/ui/states/ErrorState';
import { spacing } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';

import { HeroBackdrop } from './HeroBackdrop';
import { HeroFacts } from './HeroFacts';
import type { DetailHeroProps } from './heroProps';
import { HeroRatings } from './HeroRatings';
import { type HeroSheet, HeroSheets } from './HeroSheets';
import { HeroStatusBar } from './HeroStatusBar';
import { type PrimaryAction, PrimaryActionCards } from './PrimaryActionCards';
import { type SocialStat, SocialStatsCard } from './SocialStatsCard';
import { useTitleFigures } from './useTitleFigures';
import { WatchProgressBar } from './WatchProgressBar';

/** The height of the part with name and facts until it is measured. */
const USUAL_HEAD_HEIGHT = 290;

/** The top of a title page: artwork, facts, ratings, progress and actions. */
export function DetailHero(props: DetailHeroProps) {
  const { tmdbId, mediaType, details, trackingStatus, fallbackPosterPath } = props;
  const { t } = useTranslation();
  const { openAddToList } = useAddToList();
  const paddingTop = useScreenTopInset();
  const [headHeight, setHeadHeight] = useState(USUAL_HEAD_HEIGHT);
  const { score, counts } = useTitleFigures(tmdbId, mediaType);
  const [openSheet, setOpenSheet] = useState<HeroSheet | null>(null);
  const [pickedPoster, pickPoster] = useState<string | null>(null);
  const [pickedBackdrop, pickBackdrop] = useState<string | null>(null);

  const title = details?.title || details?.name || props.title;
  const posterPath = pickedPoster || details?.poster_path || fallbackPosterPath;
  const backdropPath = pickedBackdrop || details?.backdrop_path || null;
  const addToList = () => openAddToList({ tmdbId, mediaType, title, posterPath });

  function handleCardPress(action: PrimaryAction) {
    if (action === 'journey') {
      animateListChange();
      setOpenSheet('journey');
    } else if (action === 'love') {
      lightImpact();
      props.onToggleFavorite();
    } else if (action === 'lists') {
      addToList();
    } else if (action === 'more') {
      setOpenSheet('menu');
    } else if (props.onThoughtsPress) {
      props.onThoughtsPress();
    } else {
      showDialog('Coming soon', 'Writing thoughts on this title arrives in a later update.');
    }
  }

  return (
    <View style={styles.hero}>
      <HeroBackdrop path={backdropPath} scrollY={props.scrollY} headHeight={headHeight} />
      {props.scrollY && <HeroStatusBar scrollY={props.scrollY} headHeight={headHeight} />}
      <View
        onLayout={({ nativeEvent }) => setHeadHeight(nativeEvent.layout.height)}
        style={[styles.head, { paddingTop }]}
      >
        <View style={styles.bar}>
          <BlurCircleButton
            icon={CHEVRON_BACK}
            accessibilityLabel={t('showDetail.hero.back')}
            onPress={props.onBack}
          />
          <View style={styles.space} />
          <BlurCircleButton
            icon="share-outline"
            accessibilityLabel={t('showDetail.hero.share')}
            onPress={() => shareTitle({ title: title ?? '', mediaType, tmdbId: details?.id })}
          />
          <BlurCircleButton
            icon="ellipsis-horizontal"
            accessibilityLabel={t('showDetail.hero.more')}
            onPress={() => setOpenSheet('menu')}
          />
        </View>
        <HeroEntrance order={1} duration={DURATION.slow} style={styles.info}>
          <HeroPoster path={posterPath} />
          <HeroFacts
            title={title}
            mediaType={mediaType}
            details={details}
            isLoading={props.isLoading}
          />
        </HeroEntrance>
      </View>

      <View style={styles.body}>
        <HeroEntrance order={2}>
          <HeroRatings
            hero={props}
            shownTitle={title}
            posterPath={pickedPoster || fallbackPosterPath || details?.poster_path || null}
            score={score}
          />
        </HeroEntrance>
        <HeroProgress {...props} />
        {props.onRetryRow && (
          <ErrorState
            inline
            message={t('showDetail.alerts.loadProgress')}
            onRetry={props.onRetryRow}
            style={styles.error}
          />
        )}
        <HeroEntrance order={3}>
          <PrimaryActionCards
            selected={{ journey: Boolean(trackingStatus), love: props.isFavorite }}
            tones={{ journey: trackingStatus === 'dropped' ? 'danger' : undefined }}
            disabled={props.busy}
            onPress={handleCardPress}
          />
        </HeroEntrance>
        <SocialStatsCard stats={socialStats(counts)} />
      </View>
      <HeroSheets
        hero={props}
        title={title}
        artwork={{
          posterPath,
          backdropPath,
          onSelectPoster: pickPoster,
          onSelectBackdrop: pickBackdrop,
        }}
        open={openSheet}
        onOpen={setOpenSheet}
        onAddToList={addToList}
      />
    </View>
  );
}

/** English in both languages. */
const socialStats = (counts: Partial<TitleSocialCounts> = {}): SocialStat[] => [
  { key: 'watchers', icon: 'people-outline', label: 'Watchers', value: counts.watchers },
  {
    key: 'comments',
    icon: 'chatbubble-ellipses-outline',
    label: 'Comments',
    value: counts.comments,
  },
  { key: 'reviews', icon: 'create-outline', label: 'Reviews', value: counts.reviews },
  { key: 'lists', icon: 'list-outline', label: 'Lists', value: counts.lists },
  { key: 'goals', icon: 'flag-outline', label: 'Goal', value: counts.goals },
];

const PROGRESS_STATUSES = ['watching', 'completed', 'dropped', 'rewatching'];

/** The progress card of a series that is or was being watched. */
function HeroProgress(props: DetailHeroProps) {
  const { trackingStatus: status, totalEpisodes } = props;
  const { colors } = useTheme();
  if (props.mediaType === 'movie' || !status || !PROGRESS_STATUSES.includes(status)) return null;
  const isDropped = status === 'dropped';
  const isRewatching = status === 'rewatching';
  return (
    <WatchProgressBar
      watched={props.watchedCount}
      total={totalEpisodes}
      onPress={props.onProgressPress}
      subtitle={isDropped ? 'Dropped' : isRewatching ? 'Rewatching' : 'Your Progress'}
      tint={isDropped ? colors.gray : colors.primary}
      rewatchWatched={props.rewatchCount}
      rewatchTotal={isRewatching ? totalEpisodes : null}
      rewatchTint={colors.accent}
      rewatchCycles={props.rewatchCycles}
      paused={props.isPausedShow && !isDropped && !isRewatching}
    />
  );
}

type HeroEntranceProps = PropsWithChildren<{
  /** The parts of the hero enter in this order. */
  order: number;
  duration?: number;
  style?: StyleProp<ViewStyle>;
}>;

/** Fades a part of the hero in when the page opens. */
function HeroEntrance({ order, ...view }: HeroEntranceProps) {
  return <EnteringView delay={STAGGER.delay(order)} {...view} />;
}

/** The poster beside the facts; it springs to its size when the page opens. */
function HeroPoster({ path }: { path: string | null }) {
  const scale = useSharedValue<number>(SCALE.pressIn);
  useEffect(() => {
    scale.set(withSpring(1, SPRING.card));
  }, [scale]);
  const settling = useAnimatedStyle(() => ({ transform: [{ scale: scale.get() }] }));

  return (
    <Animated.View style={[styles.poster, settling]}>
      <TitlePoster uri={posterUrl(path, 'w342')} width={116} iconSize={30} />
    </Animated.View>
  );
}

type Shared = { title: string; mediaType: MediaType; tmdbId: number | undefined };

/** Shares the name of a title, with its public page once its details are loaded. */
async function shareTitle({ title, mediaType, tmdbId }: Shared): Promise<void> {
  const url = `${settings.tmdbWebBaseUrl}/${mediaType}/${tmdbId}`;
  const isCopied = await shareText(tmdbId ? `${title} — ${url}` : title);
  if (isCopied) showDialog(translate('showDetail.hero.linkCopied'));
}

const styles = StyleSheet.create({
  hero: { overflow: 'hidden' },
  head: { gap: spacing.xl + spacing.lg, paddingHorizontal: spacing.lg, paddingBottom: spacing.lg },
  bar: { flexDirection: 'row', gap: spacing.sm },
  space: { flex: 1 },
  info: { flexDirection: 'row', gap: spacing.md + 2 },
  error: { paddingHorizontal: 0, paddingBottom: 0 },
  body: { gap: spacing.md, paddingHorizontal: spacing.lg },
  poster: { alignSelf: 'flex-start' },
});
