import { useNavigation, useRoute } from '@react-navigation/native';
import { useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';

import { hasScreen } from '@/core/screensToCome';
import { EpisodeFeedbackSheet } from '@/tracking/feedback/EpisodeFeedbackSheet';
import type { ThemePalette } from '@/ui/theme';
import { useStyles } from '@/ui/useStyles';

import { DetailHero } from './hero/DetailHero';
import { type SeasonsHandle, SeasonsSection } from './seasons/SeasonsSection';
import { StreamingCard } from './StreamingCard';
import { TitleTabs } from './tabs/TitleTabs';
import { TitleNotFound } from './TitleNotFound';
import type { ShowDetailParams, TitleRecord } from './titlePage';
import { titleRecordOf } from './titleRecord';
import { usePageScroll, useReviewInView } from './usePageScroll';
import { useTitleDetail } from './useTitleDetail';
import { WatchDateSheet } from './WatchDateSheet';

/** The page of a series or film. */
export function ShowDetailScreen() {
  const { params } = useRoute();
  const record = titleRecordOf(params as ShowDetailParams | undefined);
  if (!record) return <TitleNotFound text="Couldn't load this title." goBackLabel="Go Back" />;
  // A recommendation opens on the same screen: its page begins anew, at the top.
  return <TitlePage key={`${record.media_type}:${record.tmdb_id}`} record={record} />;
}

function TitlePage({ record }: { record: TitleRecord }) {
  const styles = useStyles(getStyles);
  const navigation = useNavigation();
  const seasons = useRef<SeasonsHandle>(null);
  const { scrollRef, scrollTo, ...scroll } = usePageScroll();
  const showSeasons = () => {
    seasons.current?.showCompactList();
    scrollTo('seasons');
  };
  const page = useTitleDetail(record, showSeasons);
  const showReviews = () => scrollTo('reviews');
  useReviewInView(page.activeTab === 'reviews', showReviews);
  const { mediaType, tmdbId, details } = page;
  const isMovie = mediaType === 'movie';

  function openReviews() {
    page.setActiveTab('reviews');
    showReviews();
  }

  return (
    <View style={styles.page}>
      <Animated.ScrollView
        ref={scrollRef}
        onScroll={scroll.onScroll}
        scrollEventThrottle={16}
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode="interactive"
        showsVerticalScrollIndicator={false}
        contentContainerStyle={scroll.content}
      >
        <DetailHero
          tmdbId={tmdbId}
          mediaType={mediaType}
          title={page.title}
          details={details}
          isLoading={page.isLoading}
          fallbackPosterPath={record.poster_path ?? null}
          trackingStatus={page.status}
          isPausedShow={page.isPausedShow}
          isFavorite={page.isFavorite}
          watchedCount={page.watchedCount}
          totalEpisodes={page.totalEpisodes}
          rewatchCount={page.rewatchKeys.length}
          rewatchCycles={page.rewatchPasses}
          busy={page.isBusy}
          onBack={() => navigation.goBack()}
          onStartWatchedAll={page.markAllWatched}
          onStartLater={page.startWatchingLater}
          onMarkMovieWatched={page.markMovieWatched}
          onProgressPress={showSeasons}
          onToggleFavorite={page.toggleFavorite}
          onStopWatching={page.stopWatching}
          onSetPlanned={page.setPlanned}
          onOnHold={page.setOnHold}
          onThoughtsPress={openReviews}
          onResetProgress={page.resetProgress}
          onStartRewatch={page.startRewatching}
          onRemove={page.removeShow}
          onFeedback={page.openMovieFeedback && (() => page.openMovieFeedback?.({ force: true }))}
          onAddToGoal={page.handleAddToGoal}
          seasons={page.seasons}
          seasonEpisodes={page.seasonEpisodes}
          loadingSeason={page.loadingSeason}
          onRequestSeasonEpisodes={page.loadSeasonEpisodes}
          onConfirmJump={page.jumpToEpisode}
          jumpInitialSeason={page.jumpInitialSeason}
          jumpInitialEpisode={page.jumpInitialEpisode}
          watchedKeys={page.shownKeys}
          reviewsCount={page.reviewsCount}
          vondrelScoreOverride={page.communityScore}
          onVondrelScoreChange={page.setCommunityScore}
          scrollY={scroll.scrollY}
        />
        <StreamingCard {...page.availability} />
        {!isMovie && (
          <View onLayout={scroll.remember('seasons')}>
            <SeasonsSection
              ref={seasons}
              seasons={page.seasons}
              loading={page.isLoading}
              watchedEpisodes={page.shownKeys}
              busySeasonNumber={page.loadingSeason}
              expandedSeason={page.expandedSeason}
              seasonEpisodes={page.seasonEpisodes}
              details={details}
              fullyAired={page.isFullyAired}
              onToggleSeasonWatched={page.toggleWholeSeason}
              onExpandSeason={page.toggleSeason}
              onToggleEpisode={page.toggleEpisode}
              onEpisodePress={hasScreen('EpisodeDetail') ? page.openEpisodeDetail : undefined}
              onCheckAllSeason={page.checkAllSeason}
              onMarkAllWatched={page.markAllWatched}
            />
          </View>
        )}
        <TitleTabs
          page={page}
          onSelectTab={(tab) => {
            scroll.holdPlace();
            page.setActiveTab(tab);
          }}
          onReviewsLayout={scroll.remember('reviews')}
          onComposeFocus={showReviews}
        />
      </Animated.ScrollView>

      <WatchDateSheet
        visible={page.watchDateQuestion !== null}
        title={page.watchDateQuestion?.title}
        showAirDates={page.watchDateQuestion?.showAirDates}
        onCancel={page.cancelWatchDate}
        onSelect={page.answerWatchDate}
      />
      {isMovie && (
        <EpisodeFeedbackSheet
          visible={page.isFeedbackOpen}
          onClose={page.closeMovieFeedback}
          onSave={page.handleSaveTitleFeedback}
          tmdbId={tmdbId}
          showTitle={page.title}
          posterPath={page.posterPath}
          initialActivity={page.titleActivity}
          promptEnabled={page.isPromptEnabled}
          onTogglePrompt={page.handleToggleFeedbackPrompt}
          titleMode
          mediaType="movie"
        />
      )}
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({ page: { flex: 1, backgroundColor: colors.bg } });
