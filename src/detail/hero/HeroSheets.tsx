import { JourneySheet } from '@/detail/journey/JourneySheet';
import { JumpToEpisodeSheet } from '@/detail/jump/JumpToEpisodeSheet';
import { isOngoing } from '@/detail/titleRecord';
import { LibraryItemMenu } from '@/tracking/itemMenu/LibraryItemMenu';
import { MAX_REWATCHES } from '@/tracking/libraryRow';
import { DURATION } from '@/ui/motion/motion';

import type { DetailHeroProps } from './heroProps';

export type HeroSheet = 'journey' | 'jump' | 'menu';

/** The pictures shown, and how to choose others for as long as the page is open. */
type HeroArtwork = {
  posterPath: string | null;
  backdropPath: string | null;
  onSelectPoster: (path: string) => void;
  onSelectBackdrop: (path: string) => void;
};

type Props = {
  hero: DetailHeroProps;
  /** The title's name as shown. */
  title: string | null;
  artwork: HeroArtwork;
  open: HeroSheet | null;
  onOpen: (sheet: HeroSheet | null) => void;
  onAddToList: () => void;
};

const MAX_PICTURES = 30;

/** The journey sheet, the jump sheet and the item menu of a title page. */
export function HeroSheets({ hero, title, artwork, open, onOpen, onAddToList }: Props) {
  const { mediaType, details, trackingStatus, onAddToGoal, onRemove } = hero;
  const isMovie = mediaType === 'movie';
  const cycles = hero.rewatchCycles ?? 0;
  const close = () => onOpen(null);

  function startJump() {
    hero.onRequestSeasonEpisodes(hero.jumpInitialSeason);
    close();
    setTimeout(() => onOpen('jump'), DURATION.slow);
  }

  return (
    <>
      <JourneySheet
        visible={open === 'journey'}
        onClose={close}
        mediaType={mediaType}
        status={trackingStatus}
        isPaused={hero.isPausedShow}
        busy={hero.busy}
        isOngoing={!isMovie && isOngoing(details)}
        onPlan={hero.onSetPlanned}
        onStartNow={hero.onStartLater}
        onCaughtUp={hero.onStartWatchedAll}
        onFinished={isMovie ? hero.onMarkMovieWatched : hero.onStartWatchedAll}
        onRewatch={hero.onStartRewatch}
        canRewatch={
          hero.watchedCount > 0 &&
          cycles < MAX_REWATCHES &&
          (isMovie || trackingStatus !== 'rewatching')
        }
        rewatchCycles={cycles}
        onOnHold={hero.onOnHold}
        onDropped={hero.onStopWatching}
        onReset={hero.onResetProgress}
        onRemove={trackingStatus ? onRemove : undefined}
        onJumpToEpisode={startJump}
      />
      {!isMovie && (
        <JumpToEpisodeSheet
          visible={open === 'jump'}
          onClose={close}
          seasons={hero.seasons}
          seasonEpisodes={hero.seasonEpisodes}
          loadingSeason={hero.loadingSeason}
          initialSeason={hero.jumpInitialSeason}
          initialEpisode={hero.jumpInitialEpisode}
          watchedKeys={hero.watchedKeys}
          busy={hero.busy}
          details={details}
          onRequestSeasonEpisodes={hero.onRequestSeasonEpisodes}
          onConfirm={hero.onConfirmJump}
        />
      )}
      <LibraryItemMenu
        visible={open === 'menu'}
        onClose={close}
        inLibrary={Boolean(trackingStatus)}
        isFavorite={hero.isFavorite}
        onToggleFavorite={hero.onToggleFavorite}
        onAddToList={onAddToList}
        onFeedback={hero.onFeedback}
        posters={details?.images?.posters?.slice(0, MAX_PICTURES)}
        backdrops={details?.images?.backdrops?.slice(0, MAX_PICTURES)}
        loadingArtwork={hero.isLoading && !details}
        {...artwork}
        onRemove={trackingStatus ? onRemove : undefined}
        onAddToGoal={
          onAddToGoal &&
          (() =>
            onAddToGoal({
              tmdb_id: hero.tmdbId,
              media_type: mediaType,
              title,
              poster_path: artwork.posterPath,
            }))
        }
      />
    </>
  );
}
