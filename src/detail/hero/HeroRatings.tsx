import { useNavigation } from '@react-navigation/native';
import { StyleSheet, View } from 'react-native';

import type { CommunityScore } from '@/catalog/communityScore';
import { hasScreen } from '@/core/screensToCome';
import { RatingsRow } from '@/detail/ratings/RatingsRow';
import { regularSeasons } from '@/tracking/showFacts';
import { Skeleton } from '@/ui/skeleton/Skeleton';
import { radius } from '@/ui/theme';

import type { DetailHeroProps } from './heroProps';
import { useOutsideRatings } from './useOutsideRatings';

type Props = {
  hero: DetailHeroProps;
  /** The title's name as shown. */
  shownTitle: string | null;
  posterPath: string | null;
  score: CommunityScore;
  onScoreChange: (score: CommunityScore) => void;
};

/** The ratings of a title, with placeholders of the same height until they are there. */
export function HeroRatings({ hero, shownTitle, posterPath, score, onScoreChange }: Props) {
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
    const seasons = hero.seasons?.length ? hero.seasons : regularSeasons(details?.seasons);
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
      vondrel={score.score}
      vondrelVotes={score.voteCount}
      tmdbId={tmdbId}
      mediaType={mediaType}
      title={hero.title}
      posterPath={posterPath}
      onScoreChange={onScoreChange}
      onImdbPress={mediaType === 'tv' && hasScreen('EpisodeRatings') ? openEpisodeRatings : null}
    />
  );
}

/** Of the ratings row; its placeholders take as much room. */
const HEIGHT = 69;

const styles = StyleSheet.create({
  chips: { height: HEIGHT, flexDirection: 'row', alignItems: 'center', gap: 8 },
});
