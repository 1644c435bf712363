import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { useRouteParams } from '@/core/navigation';
import { shareMessage } from '@/episodes/share';
import { useTranslation } from '@/i18n/useTranslation';
import { selectionTick } from '@/platform/haptics';
import { GoalSegmentedControl } from '@/ui/controls/GoalSegmentedControl';
import { IconButton } from '@/ui/controls/IconButton';
import { formatCompact } from '@/ui/formatCompact';
import { ScrollPage } from '@/ui/list/List';
import { Rail } from '@/ui/list/Rail';
import { SourceBadge } from '@/ui/pictures/SourceBadge';
import { useBottomInset } from '@/ui/screen/insets';
import { Screen } from '@/ui/screen/Screen';
import { ScreenHeader } from '@/ui/screen/ScreenHeader';
import { Skeleton } from '@/ui/skeleton/Skeleton';
import { EmptyState } from '@/ui/states/EmptyState';
import { ErrorState } from '@/ui/states/ErrorState';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { GridView, WrappedView } from './CellViews';
import { getCachedEpisodeRatings, getEpisodeRatings, type RatedSeries } from './episodeRatings';
import { Inspector, INSPECTOR_HEIGHT } from './Inspector';
import { epKey, type EpisodeRatingEntry, RATING_TIERS } from './ratingRules';
import { TimelineView } from './TimelineView';

export type EpisodeRatingsParams = RatedSeries & {
  title: string | null;
  /** The series' own IMDb rating, as text. */
  imdb: string | null;
  imdbVotes: number | null;
  seasonCount: number;
};

declare global {
  interface RouteParams {
    EpisodeRatings: EpisodeRatingsParams;
  }
}

const VIEWS = ['grid', 'timeline', 'wrapped'] as const;

/** The rating of every episode of a series: as a grid, as a chart or season by season. */
export function EpisodeRatingsScreen() {
  const params = useRouteParams('EpisodeRatings');
  const { tmdbId, seasons, imdbId, imdb, imdbVotes } = params;
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const paddingBottom = useBottomInset();
  const [view, setView] = useState<(typeof VIEWS)[number]>('grid');
  const [selected, setSelected] = useState<EpisodeRatingEntry | null>(null);
  const {
    data: payload,
    isLoading,
    error,
    reload,
  } = useFocusLoad(() => getEpisodeRatings({ tmdbId, seasons, imdbId }), {
    tag: '[EpisodeRatings] load failed:',
    key: [tmdbId, imdbId, seasons],
    initial: getCachedEpisodeRatings(tmdbId),
  });
  const title = params.title || t('episodeRatings.untitledShow');
  const seasonCount = payload?.seasons.length || params.seasonCount;
  const selectedKey = selected && epKey(selected);

  function onSelect(episode: EpisodeRatingEntry) {
    selectionTick();
    setSelected(episode);
  }

  function onShare() {
    const scoreLine = imdb ? `IMDb ${imdb}` : t('episodeRatings.shareScoreFallback');
    void shareMessage(t('episodeRatings.shareMessage', { title, scoreLine }));
  }

  const content = () => {
    if (!payload && isLoading) {
      return (
        <>
          <Skeleton height={180} borderRadius={radius.lg} />
          <Spinner />
        </>
      );
    }
    if (!payload && error !== null) return <ErrorState message={error} onRetry={reload} />;
    if (!payload?.seasons.length) {
      return <EmptyState icon="grid-outline" message={t('episodeRatings.empty')} />;
    }
    const selection = { selectedKey, onSelect };
    if (view === 'grid') return <GridView payload={payload} {...selection} />;
    if (view === 'wrapped') return <WrappedView payload={payload} {...selection} />;
    return <TimelineView flat={payload.flat} {...selection} />;
  };

  return (
    <Screen>
      <ScreenHeader centered title={t('episodeRatings.title')} backLabel={t('episodeRatings.back')}>
        <IconButton
          icon="share-outline"
          label={t('episodeRatings.share')}
          background="card"
          onPress={onShare}
        />
      </ScreenHeader>
      <ScrollPage
        contentContainerStyle={[
          styles.page,
          { paddingBottom: paddingBottom + spacing.xl + (selected ? INSPECTOR_HEIGHT : 0) },
        ]}
      >
        <Text variant="title" heading={2} numberOfLines={2}>
          {title}
        </Text>
        <View style={styles.meta}>
          {!!imdb && (
            <View accessible style={styles.item}>
              <SourceBadge source="imdb" />
              <Text weight="800">{imdb}</Text>
              {imdbVotes != null && (
                <Text latin color="gray">{`(${formatCompact(imdbVotes)})`}</Text>
              )}
            </View>
          )}
          {seasonCount > 0 && (
            <Text color="gray">{t('episodeRatings.seasons', { count: seasonCount })}</Text>
          )}
          {payload && (
            <Text color="gray">{t('episodeRatings.rated', { count: payload.ratedCount })}</Text>
          )}
        </View>
        {payload?.source === 'tmdb' && (
          <Text variant="caption" color="gray">
            {t('episodeRatings.sourceNote')}
          </Text>
        )}
        <GoalSegmentedControl
          label={t('episodeRatings.views.aria')}
          options={VIEWS.map((key) => ({ key, label: t(`episodeRatings.views.${key}`) }))}
          value={view}
          onChange={setView}
        />
        <Legend />
        {content()}
      </ScrollPage>
      <Inspector episode={selected} />
    </Screen>
  );
}

function Legend() {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const tiers = RATING_TIERS.filter((tier) => tier.key !== 'poor');
  return (
    <Rail style={styles.legend}>
      {[...tiers, { key: 'none', color: null } as const].map(({ key, color }) => (
        <View key={key} style={styles.item}>
          <View style={[styles.dot, color ? { backgroundColor: color } : styles.unrated]} />
          <Text variant="caption" color="gray">
            {t(`episodeRatings.tiers.${key}`)}
          </Text>
        </View>
      ))}
    </Rail>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    page: { gap: spacing.md, paddingTop: spacing.sm },
    meta: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.md },
    item: { flexDirection: 'row', alignItems: 'center', gap: 6 },
    legend: { marginHorizontal: -spacing.lg },
    dot: { width: 10, height: 10, borderRadius: 5 },
    unrated: { borderWidth: 1, borderColor: colors.border, backgroundColor: colors.cardAlt },
  });
