import { useNavigation } from '@react-navigation/native';
import { StyleSheet, View } from 'react-native';

import {
  type AniListRating,
  getAniListRating,
  getCachedAniListRating,
} from '@/catalog/aniListRating';
import type { CommunityScore } from '@/catalog/communityScore';
import { getCachedMdlRating, getMdlRating, type MdlRating } from '@/catalog/mdlRating';
import { getCachedRatings, getRatings, type RatingsDisplay } from '@/catalog/ratings';
import type { TmdbTitleDetails } from '@/catalog/tmdbRecords';
import type { MediaType } from '@/core/backend/database';
import { useLoad } from '@/core/loading/useLoad';
import type { OutsideRatings } from '@/detail/ratings/ratingEntries';
import { RatingsRow } from '@/detail/ratings/RatingsRow';
import { regularSeasons } from '@/tracking/showFacts';
import { Skeleton } from '@/ui/skeleton/Skeleton';
import { radius } from '@/ui/theme/theme';

import type { DetailHeroProps } from './heroProps';

type Props = {
  hero: DetailHeroProps;
  /** The title's name as shown. */
  shownTitle: string | null;
  posterPath: string | null;
  score: CommunityScore | undefined;
};

/** The ratings of a title, with placeholders of the same height while they load. */
export function HeroRatings({ hero, shownTitle, posterPath, score }: Props) {
  const { tmdbId, mediaType, details } = hero;
  const navigation = useNavigation();
  const { isLoading, shown } = useOutsideRatings({ tmdbId, mediaType, details });

  if (!details && hero.isLoading) {
    return (
      <View style={styles.chips}>
        {['rating', 'votes', 'score'].map((chip) => (
          <Skeleton key={chip} width={84} height={34} borderRadius={radius.sm} />
        ))}
      </View>
    );
  }
  if (details && isLoading) {
    return (
      <Skeleton
        height={62}
        borderRadius={radius.lg}
        style={{ marginVertical: (HEIGHT - 62) / 2 }}
      />
    );
  }

  function openEpisodeRatings() {
    // TMDB's seasons, not the split ones that an anime may be shown in.
    const seasons = regularSeasons(details?.seasons);
    navigation.navigate('EpisodeRatings', {
      tmdbId,
      title: shownTitle,
      imdb: shown.imdb ?? null,
      imdbVotes: shown.imdbVotes ?? null,
      seasons,
      seasonCount: details?.number_of_seasons ?? seasons.length,
      imdbId: details?.external_ids?.imdb_id ?? null,
    });
  }

  return (
    <RatingsRow
      {...shown}
      vondrel={score?.score}
      vondrelVotes={score?.voteCount}
      tmdbId={tmdbId}
      mediaType={mediaType}
      title={hero.title}
      posterPath={posterPath}
      onImdbPress={mediaType === 'tv' ? openEpisodeRatings : null}
    />
  );
}

/** The height of the ratings row and of its placeholders. */
const HEIGHT = 69;

type Title = { tmdbId: number; mediaType: MediaType; details: TmdbTitleDetails | null };

/** Loads other services' ratings once the details are there; cached ones show at once. */
function useOutsideRatings({ tmdbId, mediaType, details }: Title) {
  const title = { tmdbId, mediaType, details };
  const { data } = useLoad(
    async (): Promise<LoadedRatings> => {
      const releaseDate = details?.release_date || details?.first_air_date || null;
      const [outside, aniList, mdl] = await Promise.all([
        getRatings({ tmdbId, mediaType, releaseDate }),
        getAniListRating(title),
        getMdlRating(title),
      ]);
      return { outside, aniList, mdl };
    },
    {
      key: [tmdbId, mediaType],
      enabled: details !== null,
      initial: {
        outside: getCachedRatings(title),
        aniList: getCachedAniListRating(title),
        mdl: getCachedMdlRating(title),
      },
    },
  );
  return { isLoading: !data.outside, shown: ratingsToShow(data, details) };
}

/** Without `outside` the ratings are still loading. */
type LoadedRatings = {
  outside?: RatingsDisplay;
  aniList?: AniListRating;
  mdl?: MdlRating;
};

/** The ratings row's figures. TMDB's own rating is the fallback when no other source has one. */
function ratingsToShow(
  { outside, aniList, mdl }: LoadedRatings,
  details: TmdbTitleDetails | null,
): OutsideRatings {
  const rated: OutsideRatings = {
    ...outside,
    anilist: aniList?.matched ? aniList.score : null,
    anilistVotes: aniList?.matched ? aniList.popularity : null,
    mdl: mdl?.matched ? mdl.score : null,
    mdlVotes: mdl?.matched ? mdl.votes : null,
  };
  const percentages = [rated.rtCritic, rated.rtAudience, rated.metacritic];
  const texts = [rated.imdb, rated.cinemascore, rated.letterboxd, rated.anilist, rated.mdl];
  const isRated = percentages.some((value) => value != null) || texts.some(Boolean);
  if (!outside || isRated || !details?.vote_average) return rated;
  return {
    ...rated,
    tmdb: details.vote_average.toFixed(1),
    tmdbVotes: details.vote_count || null,
  };
}

const styles = StyleSheet.create({
  chips: { height: HEIGHT, flexDirection: 'row', alignItems: 'center', gap: 8 },
});
