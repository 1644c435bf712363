import { useNavigation } from '@react-navigation/native';
import { useRef } from 'react';
import { View } from 'react-native';

import { countWatched } from '@/catalog/episodeKeys';
import { useRouteParams } from '@/core/navigation';
import { DetailHero } from '@/detail/hero/DetailHero';
import { heroProps, seasonsProps, watchDateProps } from '@/detail/pageProps';
import { type SeasonsHandle, SeasonsSection } from '@/detail/seasons/SeasonsSection';
import { TitleTabs } from '@/detail/tabs/TitleTabs';
import { TitleNotFound } from '@/detail/TitleNotFound';
import type { ShowDetailParams, TitleRecord } from '@/detail/titlePage';
import { titleRecordOf } from '@/detail/titleRecord';
import { EpisodeFeedbackSheet } from '@/feedback/full/EpisodeFeedbackSheet';
import { WatchDateSheet } from '@/tracking/watchLog/WatchDateSheet';
import { ParallaxPage } from '@/ui/motion/ParallaxPage';
import { Screen } from '@/ui/screen/Screen';

import { StreamingCard } from './StreamingCard';
import { usePageScroll, useReviewInView } from './usePageScroll';
import { useTitleDetail } from './useTitleDetail';

declare global {
  interface RouteParams {
    ShowDetail: ShowDetailParams;
  }
}

/** The page of a series or film. */
export function ShowDetailScreen() {
  const record = titleRecordOf(useRouteParams('ShowDetail'));
  if (!record) return <TitleNotFound text="Couldn't load this title." goBackLabel="Go Back" />;
  // A recommendation opens on the same screen: the key resets its state and scroll position.
  return <TitlePage key={`${record.media_type}:${record.tmdb_id}`} record={record} />;
}

function TitlePage({ record }: { record: TitleRecord }) {
  const navigation = useNavigation();
  const seasons = useRef<SeasonsHandle>(null);
  const { scrollRef, scrollTo, ...scroll } = usePageScroll();
  const showSeasons = () => {
    seasons.current?.showCompactList();
    scroll.open('seasons');
  };
  const page = useTitleDetail(record, showSeasons);
  const showReviews = () => scrollTo('reviews');
  useReviewInView(page.activeTab === 'reviews', showReviews);
  const { mediaType, tmdbId } = page;
  const isMovie = mediaType === 'movie';

  function openReviews() {
    page.setActiveTab('reviews');
    scroll.open('reviews');
  }

  return (
    <Screen edgeToEdge ignoresKeyboard>
      <ParallaxPage
        ref={scrollRef}
        onScroll={scroll.onScroll}
        contentContainerStyle={scroll.content}
      >
        <DetailHero
          {...heroProps(page)}
          fallbackPosterPath={record.poster_path ?? null}
          isPausedShow={page.isPausedShow}
          rewatchCount={countWatched(page.rewatchKeys)}
          rewatchCycles={page.rewatchPasses}
          onBack={() => navigation.goBack()}
          onStartWatchedAll={page.markAllWatched}
          onProgressPress={showSeasons}
          onSetPlanned={page.setPlanned}
          onThoughtsPress={openReviews}
          onResetProgress={page.resetProgress}
          onStartRewatch={page.startRewatching}
          onFeedback={page.openMovieFeedback && (() => page.openMovieFeedback?.({ force: true }))}
          scrollY={scroll.scrollY}
        />
        <StreamingCard {...page.availability} />
        {!isMovie && (
          <View onLayout={scroll.remember('seasons')}>
            <SeasonsSection
              ref={seasons}
              {...seasonsProps(page)}
              loading={page.isLoading}
              onEpisodePress={page.openEpisodeDetail}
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
      </ParallaxPage>

      <WatchDateSheet {...watchDateProps(page)} />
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
    </Screen>
  );
}
