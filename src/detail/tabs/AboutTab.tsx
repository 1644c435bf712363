import { useNavigation } from '@react-navigation/native';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { posterUrl } from '@/catalog/images';
import type { TmdbCastMember, TmdbTitleDetails } from '@/catalog/tmdbRecords';
import type { MediaType } from '@/core/backend/database';
import { TitlePoster } from '@/detail/TitlePoster';
import { useTranslation } from '@/i18n/useTranslation';
import { episodeMinutes } from '@/tracking/seriesFields';
import { PressableScale } from '@/ui/controls/PressableScale';
import { useTextWidth } from '@/ui/largeText';
import { Rail } from '@/ui/list/Rail';
import { CrossFade } from '@/ui/motion/CrossFade';
import { SectionHeader } from '@/ui/screen/SectionHeader';
import { ErrorState } from '@/ui/states/ErrorState';
import { Spinner } from '@/ui/states/Spinner';
import { Tag } from '@/ui/states/Tag';
import { Text } from '@/ui/Text';
import { radius, spacing } from '@/ui/theme/theme';

import { activityDate, airingDay } from './airFacts';

type Props = {
  mediaType: MediaType;
  details: TmdbTitleDetails | null;
  isLoading: boolean;
  lastProgressAt: string | null;
  onRetry: () => void;
};

const MAX_CARDS = 12;

/** Air day and length, the cast and similar titles. */
export function AboutTab({ mediaType, details, isLoading, lastProgressAt, onRetry }: Props) {
  const { t } = useTranslation();
  return (
    <View style={styles.tab}>
      {lastProgressAt && (
        <Text size={12} weight="400" color="gray">
          Last activity: {activityDate(lastProgressAt)}
        </Text>
      )}
      <CrossFade
        loading={!details && isLoading}
        skeleton={<Spinner color="ink" style={styles.spinner} />}
      >
        {details ? (
          <About mediaType={mediaType} details={details} />
        ) : (
          <ErrorState message={t('showDetail.about.loadError')} onRetry={onRetry} />
        )}
      </CrossFade>
    </View>
  );
}

function About({ mediaType, details }: { mediaType: MediaType; details: TmdbTitleDetails }) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const day = airingDay(details);
  const minutes = episodeMinutes(details);
  const cast = details.credits?.cast?.slice(0, MAX_CARDS) ?? [];
  const similar = details.recommendations?.results?.slice(0, MAX_CARDS) ?? [];

  const openPerson = (person: TmdbCastMember) =>
    navigation.navigate('PersonDetail', {
      personId: person.id,
      name: person.name,
      profilePath: person.profile_path ?? null,
      backdropPath: details.backdrop_path ?? null,
    });

  return (
    <View style={styles.blocks}>
      {(day || minutes) && (
        <View style={styles.chips}>
          {day && <Tag icon="calendar-outline" label={day} />}
          {minutes && <Tag icon="time-outline" label={`${minutes} ${t('showDetail.about.min')}`} />}
        </View>
      )}
      {cast.length > 0 && (
        <CardRow heading={t('showDetail.about.cast')}>
          {cast.map((person) => (
            <CastCard key={person.id} person={person} onPress={() => openPerson(person)} />
          ))}
        </CardRow>
      )}
      {similar.length > 0 && (
        <CardRow heading="More like this">
          {similar.map(({ id, name, title, poster_path }) => (
            <RecommendationCard
              key={id}
              title={name || title || ''}
              posterPath={poster_path}
              onPress={() =>
                navigation.navigate('ShowDetail', {
                  result: { id, media_type: mediaType, name, title, poster_path },
                })
              }
            />
          ))}
        </CardRow>
      )}
    </View>
  );
}

function CardRow({ heading, children }: { heading: string; children: ReactNode }) {
  return (
    <View>
      <SectionHeader title={heading} />
      <Rail aria-label={heading} role="group" style={styles.row}>
        {children}
      </Rail>
    </View>
  );
}

const PHOTO_SIZE = 76;

type CastCardProps = { person: TmdbCastMember; onPress: () => void };

/** An actor and the part they play. */
function CastCard({ person, onPress }: CastCardProps) {
  const size = useTextWidth(PHOTO_SIZE);
  return (
    <PressableScale
      accessibilityRole="button"
      onPress={onPress}
      style={[styles.card, { width: size + 6 }]}
    >
      <TitlePoster
        uri={posterUrl(person.profile_path, 'w185')}
        width={size}
        height={size}
        radius={size / 2}
        icon="person-outline"
        iconSize={26}
      />
      <Text size={12} weight="700" style={styles.name} numberOfLines={1}>
        {person.name}
      </Text>
      {!!person.character && (
        <Text size={11} weight="400" color="gray" style={styles.character} numberOfLines={1}>
          {person.character}
        </Text>
      )}
    </PressableScale>
  );
}

type RecommendationCardProps = {
  title: string;
  posterPath: string | null | undefined;
  onPress: () => void;
};

/** A similar title. */
function RecommendationCard({ title, posterPath, onPress }: RecommendationCardProps) {
  return (
    <PressableScale accessibilityRole="button" onPress={onPress} style={styles.recommendationCard}>
      <TitlePoster
        uri={posterUrl(posterPath, 'w185')}
        width={92}
        height={130}
        radius={radius.sm}
        iconSize={24}
      />
      <Text size={12} weight="600" style={styles.title} numberOfLines={2}>
        {title}
      </Text>
    </PressableScale>
  );
}

const styles = StyleSheet.create({
  tab: { padding: spacing.lg, gap: spacing.md },
  spinner: { marginVertical: spacing.xl },
  blocks: { gap: spacing.xl - 2 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  // Reaches the screen's edges; the first card stays aligned with the heading.
  row: { marginHorizontal: -spacing.lg },
  // The names may be a little wider than the photo, which stays in line with the heading.
  card: { marginHorizontal: -3, alignItems: 'center' },
  name: { marginTop: 7 },
  character: { marginTop: 1 },
  recommendationCard: { width: 92 },
  title: { marginTop: 6, lineHeight: 16 },
});
