import { StackActions, useNavigation } from '@react-navigation/native';
import { useRef } from 'react';
import { StyleSheet, View } from 'react-native';

import { episodeCode } from '@/catalog/episodeKeys';
import { localizedEpisodeName } from '@/catalog/localizedEpisodeName';
import { useLoad } from '@/core/loading/useLoad';
import { useReplaceScreen, useRouteParams } from '@/core/navigation';
import { type CommentsHandle, CommentsSection } from '@/episodes/comments/CommentsSection';
import { displayTmdbEpisodeVote } from '@/episodes/ratings/ratingRules';
import { shareMessage } from '@/episodes/share';
import { hasFeedback } from '@/feedback/episodeActivity';
import { EpisodeFeedbackSheet } from '@/feedback/full/EpisodeFeedbackSheet';
import { useTranslation } from '@/i18n/useTranslation';
import { WatchDateSheet } from '@/tracking/watchLog/WatchDateSheet';
import { ParallaxPage } from '@/ui/motion/ParallaxPage';
import { useBottomInset } from '@/ui/screen/insets';
import { Screen } from '@/ui/screen/Screen';
import { ScreenHeader } from '@/ui/screen/ScreenHeader';
import { SectionHeader } from '@/ui/screen/SectionHeader';
import { Spinner } from '@/ui/states/Spinner';
import { spacing } from '@/ui/theme/theme';

import { EpisodeAbout } from './EpisodeAbout';
import { type NextEpisode, readEpisode } from './episodeContent';
import { EpisodeDetailHero } from './EpisodeDetailHero';
import { EpisodeOverflowMenuButton } from './EpisodeOverflowMenuButton';
import { type EpisodeDetailParams, episodeTarget } from './episodeParams';
import { EpisodeWatchStatusCard } from './EpisodeWatchStatusCard';
import { NEXT_BAR_HEIGHT, NextEpisodeBar } from './NextEpisodeBar';
import { useEpisodeContent } from './useEpisodeContent';
import { useEpisodeProgress } from './useEpisodeProgress';
import { useEpisodeScroll } from './useEpisodeScroll';

declare global {
  interface RouteParams {
    EpisodeDetail: EpisodeDetailParams;
  }
}

/** One episode of a series in the library: its watched mark, rating, credits and discussion. */
export function EpisodeDetailScreen() {
  const params = useRouteParams('EpisodeDetail');
  const { item, seasonNumber, episode } = params;
  const key = `${item.tmdb_id}:${seasonNumber}:${episode.episode_number}`;
  const replaceScreen = useReplaceScreen();
  // Other pages know little more than the number, and a tap must not wait for TMDB.
  const isNumberOnly = episode.air_date === undefined;
  const listed = useLoad(() => readEpisode(params), {
    tag: '[Episode] season read failed:',
    key,
    enabled: isNumberOnly,
    onError: () => replaceScreen('ShowDetail', { item: { ...item, media_type: 'tv' } }),
  });
  const shown = isNumberOnly ? listed.data : episode;
  if (shown) return <EpisodePage key={key} params={{ ...params, episode: shown }} />;
  return (
    <Screen>
      <ScreenHeader
        title={item.title ?? undefined}
        subtitle={episodeCode(seasonNumber, episode.episode_number)}
      />
      <Spinner fill size="large" />
    </Screen>
  );
}

/** Only what names the series: the route's progress is outdated after a mark. */
function seriesOf({ id, tmdb_id, title, poster_path }: EpisodeDetailParams['item']) {
  return { id, tmdb_id, title, poster_path, media_type: 'tv' } as const;
}

function EpisodePage({ params }: { params: EpisodeDetailParams }) {
  const { item, seasonNumber, episode } = params;
  const { t, language } = useTranslation();
  const episodeName = localizedEpisodeName(episode.name, { language });
  const navigation = useNavigation();
  const { hasAired, next, ...content } = useEpisodeContent(params);
  const { watched, ...progress } = useEpisodeProgress(params, hasAired);
  const comments = useRef<CommentsHandle>(null);
  const bottomInset = useBottomInset();
  const { scrollRef, ...scroll } = useEpisodeScroll(
    bottomInset + (next ? NEXT_BAR_HEIGHT + spacing.md : 0),
    () => comments.current?.loadMoreIfNeeded(),
  );

  function handleShare() {
    const code = episodeCode(seasonNumber, episode.episode_number);
    void shareMessage(`${item.title ?? ''} — ${code} · ${episodeName ?? ''}`);
  }

  function handleViewNextEpisode(following: NextEpisode) {
    navigation.dispatch(
      StackActions.push('EpisodeDetail', { item, seasonName: null, ...following }),
    );
  }

  return (
    <Screen edgeToEdge ignoresKeyboard>
      <ParallaxPage
        ref={scrollRef}
        onScroll={scroll.onScroll}
        contentContainerStyle={{ paddingBottom: scroll.paddingBottom }}
      >
        <EpisodeDetailHero
          heroImagePath={content.heroImagePath}
          seriesTitle={item.title}
          seasonNumber={seasonNumber}
          episodeNumber={episode.episode_number}
          episodeName={episodeName}
          voteAverage={displayTmdbEpisodeVote({
            airDate: episode.air_date,
            voteAverage: episode.vote_average,
            voteCount: episode.vote_count,
          })}
          runtime={episode.runtime}
          airDateLabel={content.airDateLabel}
          notAired={!watched && !hasAired}
          scrollY={scroll.scrollY}
          onBack={() => navigation.goBack()}
          onOpenShow={() => navigation.navigate('ShowDetail', { item: seriesOf(item) })}
          menu={
            <EpisodeOverflowMenuButton
              watched={watched}
              feedbackPromptEnabled={progress.promptEnabled}
              onMarkUnwatched={progress.handleMarkUnwatched}
              onShare={handleShare}
              onToggleFeedbackPrompt={progress.handleToggleFeedbackPrompt}
            />
          }
        />
        <View style={styles.column}>
          <EpisodeWatchStatusCard
            watched={watched}
            hasFeedback={hasFeedback(progress.activity)}
            busy={progress.busy}
            canMarkWatched={hasAired}
            onMarkWatched={progress.handleMarkWatched}
            onGiveFeedback={() => progress.setRating(true)}
          />
          <EpisodeAbout
            overview={episode.overview}
            credits={content.credits}
            stills={content.stills}
          />
          <SectionHeader title={t('episodeDetail.discussion')} />
          <CommentsSection
            ref={comments}
            tmdbId={item.tmdb_id}
            mediaType="tv"
            season={seasonNumber}
            episode={episode.episode_number}
            onComposeFocus={scroll.onComposeFocus}
            onThreadOpen={scroll.onThreadOpen}
          />
        </View>
      </ParallaxPage>

      {next && !scroll.isKeyboardUp && (
        <NextEpisodeBar
          next={next}
          bottom={bottomInset}
          onPress={() => handleViewNextEpisode(next)}
        />
      )}
      <EpisodeFeedbackSheet
        {...episodeTarget(params)}
        visible={progress.isRating}
        onClose={() => progress.setRating(false)}
        onSave={progress.handleSaveFeedback}
        showTitle={item.title}
        episodeName={episode.name}
        stillPath={episode.still_path}
        posterPath={item.poster_path}
        initialActivity={progress.activity}
        promptEnabled={progress.promptEnabled}
        onTogglePrompt={progress.handleToggleFeedbackPrompt}
      />
      <WatchDateSheet
        visible={progress.isAskingDate}
        title={item.title}
        onCancel={progress.cancelDate}
        onSelect={progress.answerDate}
      />
    </Screen>
  );
}

const styles = StyleSheet.create({
  column: { paddingHorizontal: spacing.lg, paddingTop: spacing.md },
});
