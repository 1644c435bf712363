import { useNavigation, useRoute } from '@react-navigation/native';
import { useRef } from 'react';
import { ActivityIndicator, ScrollView, StyleSheet, Text, View } from 'react-native';

import type { TmdbSearchResult } from '@/catalog/tmdbRecords';
import { useI18nLayout } from '@/i18n/useI18nLayout';
import { useTranslation } from '@/i18n/useTranslation';
import { useTabBarInset } from '@/ui/insets';
import { spacing, type ThemePalette } from '@/ui/theme';
import { useTheme } from '@/ui/ThemeProvider';
import { useStyles } from '@/ui/useStyles';

import { DetailHero } from './hero/DetailHero';
import { type SeasonsHandle, SeasonsSection } from './seasons/SeasonsSection';
import { TitleNotFound } from './TitleNotFound';
import { useExploreDetail } from './useExploreDetail';
import { WatchDateSheet } from './WatchDateSheet';

/** The lighter page of a series or film, opened with a search result. */
export function ExploreDetailScreen() {
  const { t } = useTranslation();
  const { result } = (useRoute().params ?? {}) as { result?: TmdbSearchResult };
  if (!result) {
    return (
      <TitleNotFound text={t('exploreDetail.loadError')} goBackLabel={t('exploreDetail.goBack')} />
    );
  }
  return <ExplorePage key={`${result.media_type}:${result.id}`} result={result} />;
}

function ExplorePage({ result }: { result: TmdbSearchResult }) {
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  const { textAlign } = useI18nLayout();
  const navigation = useNavigation();
  const paddingBottom = useTabBarInset();
  const seasons = useRef<SeasonsHandle>(null);
  const showSeasons = () => seasons.current?.showCompactList();
  const page = useExploreDetail(result, showSeasons);

  return (
    <View style={styles.page}>
      <ScrollView showsVerticalScrollIndicator={false} contentContainerStyle={{ paddingBottom }}>
        <DetailHero
          tmdbId={page.tmdbId}
          mediaType={page.mediaType}
          title={page.title}
          details={page.details}
          isLoading={page.isLoading}
          fallbackPosterPath={result.poster_path ?? null}
          trackingStatus={page.status}
          isFavorite={page.isFavorite}
          watchedCount={page.watchedCount}
          totalEpisodes={page.totalEpisodes}
          busy={page.isBusy}
          onBack={() => navigation.goBack()}
          onStartLater={page.startWatchingLater}
          onStartWatchedAll={page.handleWatchedAll}
          onMarkMovieWatched={page.markMovieWatched}
          onToggleFavorite={page.toggleFavorite}
          onOnHold={page.setOnHold}
          onStopWatching={page.stopWatching}
          onRemove={page.removeShow}
          onProgressPress={showSeasons}
          seasons={page.seasons}
          seasonEpisodes={page.seasonEpisodes}
          loadingSeason={page.loadingSeason}
          onRequestSeasonEpisodes={page.loadSeasonEpisodes}
          onConfirmJump={page.jumpToEpisode}
          jumpInitialSeason={page.jumpInitialSeason}
          jumpInitialEpisode={page.jumpInitialEpisode}
          watchedKeys={page.shownKeys}
          onAddToGoal={page.handleAddToGoal}
        />
        {page.mediaType === 'tv' && (
          <SeasonsSection
            ref={seasons}
            seasons={page.seasons}
            watchedEpisodes={page.shownKeys}
            busySeasonNumber={page.loadingSeason}
            expandedSeason={page.expandedSeason}
            seasonEpisodes={page.seasonEpisodes}
            details={page.details}
            fullyAired={page.isFullyAired}
            onToggleSeasonWatched={page.toggleWholeSeason}
            onExpandSeason={page.toggleSeason}
            onToggleEpisode={page.toggleEpisode}
            onCheckAllSeason={page.checkAllSeason}
            onMarkAllWatched={page.markAllWatched}
          />
        )}
        <View style={styles.overview}>
          {page.isLoading ? (
            <ActivityIndicator color={colors.ink} />
          ) : (
            <Text style={[styles.text, { textAlign }]}>{page.details?.overview}</Text>
          )}
        </View>
      </ScrollView>
      <WatchDateSheet
        visible={page.watchDateQuestion !== null}
        title={page.watchDateQuestion?.title}
        showAirDates={page.watchDateQuestion?.showAirDates}
        onCancel={page.cancelWatchDate}
        onSelect={page.answerWatchDate}
      />
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    page: { flex: 1, backgroundColor: colors.bg },
    overview: { paddingTop: spacing.lg, paddingHorizontal: spacing.lg },
    text: { fontSize: 14, lineHeight: 22, color: colors.ink },
  });
