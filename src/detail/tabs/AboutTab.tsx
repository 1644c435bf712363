import Ionicons from '@expo/vector-icons/Ionicons';
import { useNavigation } from '@react-navigation/native';
import type { ReactNode } from 'react';
import { ActivityIndicator, ScrollView, StyleSheet, Text, View } from 'react-native';

import { posterUrl } from '@/catalog/images';
import type { TmdbCastMember, TmdbTitleDetails } from '@/catalog/tmdbRecords';
import type { MediaType } from '@/core/database';
import { hasScreen } from '@/core/screensToCome';
import { useI18nLayout } from '@/i18n/useI18nLayout';
import { useTranslation } from '@/i18n/useTranslation';
import { CrossFade } from '@/ui/CrossFade';
import { FrameImage } from '@/ui/FrameImage';
import type { IconName } from '@/ui/iconName';
import { PressableScale } from '@/ui/PressableScale';
import { radius, spacing, type ThemePalette } from '@/ui/theme';
import { useTheme } from '@/ui/ThemeProvider';
import { useStyles } from '@/ui/useStyles';

import { activityDate, airingDay, episodeMinutes } from './airFacts';

type Props = {
  mediaType: MediaType;
  details: TmdbTitleDetails | null;
  isLoading: boolean;
  lastProgressAt: string | null;
};

const MOST_CARDS = 12;

/** Air day and length, the cast and similar titles. */
export function AboutTab({ mediaType, details, isLoading, lastProgressAt }: Props) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  const { textAlign } = useI18nLayout();
  return (
    <View style={styles.tab}>
      {lastProgressAt && (
        <Text style={[styles.activity, { textAlign }]}>
          Last activity: {activityDate(lastProgressAt)}
        </Text>
      )}
      <CrossFade
        loading={!details && isLoading}
        skeleton={<ActivityIndicator color={colors.ink} style={styles.spinner} />}
      >
        {details ? (
          <About mediaType={mediaType} details={details} />
        ) : (
          <Text style={styles.failure}>{t('showDetail.about.loadError')}</Text>
        )}
      </CrossFade>
    </View>
  );
}

function About({ mediaType, details }: { mediaType: MediaType; details: TmdbTitleDetails }) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const navigation = useNavigation();
  const day = airingDay(details);
  const minutes = episodeMinutes(details);
  const cast = details.credits?.cast?.slice(0, MOST_CARDS) ?? [];
  const similar = details.recommendations?.results?.slice(0, MOST_CARDS) ?? [];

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
          {day && <Chip icon="calendar-outline" text={day} />}
          {minutes && <Chip icon="time-outline" text={`${minutes} ${t('showDetail.about.min')}`} />}
        </View>
      )}
      {cast.length > 0 && (
        <CardRow heading={t('showDetail.about.cast')}>
          {cast.map((person) => (
            <CastCard
              key={person.id}
              person={person}
              onPress={hasScreen('PersonDetail') ? () => openPerson(person) : undefined}
            />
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

function Chip({ icon, text }: { icon: IconName; text: string }) {
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  return (
    <View style={styles.chip}>
      <Ionicons name={icon} size={14} color={colors.gray} />
      <Text style={styles.chipText}>{text}</Text>
    </View>
  );
}

function CardRow({ heading, children }: { heading: string; children: ReactNode }) {
  const styles = useStyles(getStyles);
  const { textAlign } = useI18nLayout();
  return (
    <View>
      <Text style={[styles.heading, { textAlign }]} accessibilityRole="header">
        {heading}
      </Text>
      <ScrollView
        horizontal
        showsHorizontalScrollIndicator={false}
        style={styles.row}
        contentContainerStyle={styles.cards}
      >
        {children}
      </ScrollView>
    </View>
  );
}

type CastCardProps = { person: TmdbCastMember; onPress?: () => void };

/** An actor and the part they play. */
function CastCard({ person, onPress }: CastCardProps) {
  const styles = useStyles(getStyles);
  const photo = posterUrl(person.profile_path, 'w185');
  const content = (
    <>
      <View style={styles.photo}>
        {photo ? (
          <FrameImage source={photo} />
        ) : (
          <Ionicons name="person-outline" size={26} color="#FFFFFF" />
        )}
      </View>
      <Text style={styles.name} numberOfLines={1}>
        {person.name}
      </Text>
      {person.character && (
        <Text style={styles.character} numberOfLines={1}>
          {person.character}
        </Text>
      )}
    </>
  );
  if (!onPress) return <View style={styles.card}>{content}</View>;
  return (
    <PressableScale accessibilityRole="button" onPress={onPress} style={styles.card}>
      {content}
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
  const styles = useStyles(getStyles);
  const { textAlign } = useI18nLayout();
  const poster = posterUrl(posterPath, 'w185');
  return (
    <PressableScale accessibilityRole="button" onPress={onPress} style={styles.recommendationCard}>
      <View style={styles.poster}>
        {poster ? (
          <FrameImage source={poster} />
        ) : (
          <Ionicons name="film-outline" size={24} color="#FFFFFF" />
        )}
      </View>
      <Text style={[styles.title, { textAlign }]} numberOfLines={2}>
        {title}
      </Text>
    </PressableScale>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    tab: { padding: spacing.lg, gap: spacing.md },
    activity: { fontSize: 12, color: colors.gray },
    spinner: { marginVertical: spacing.xl },
    failure: { marginVertical: spacing.xl, textAlign: 'center', color: colors.gray },
    blocks: { gap: spacing.xl - 2 },
    chips: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
    chip: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 6,
      paddingHorizontal: spacing.md,
      paddingVertical: 7,
      borderWidth: StyleSheet.hairlineWidth,
      borderColor: colors.border,
      borderRadius: radius.pill,
      backgroundColor: colors.card,
    },
    chipText: { fontSize: 12.5, fontWeight: '700', color: colors.ink },
    heading: { marginBottom: spacing.md, fontSize: 16, fontWeight: '800', color: colors.ink },
    // To the edges of the screen, while the first card stands under its heading.
    row: { marginHorizontal: -spacing.lg },
    cards: { gap: spacing.md, paddingHorizontal: spacing.lg },
    // The names may be a little wider than the photo, which stays in line with the heading.
    card: { width: 82, marginHorizontal: -3, alignItems: 'center' },
    photo: {
      width: 76,
      height: 76,
      alignItems: 'center',
      justifyContent: 'center',
      overflow: 'hidden',
      borderRadius: 38,
      backgroundColor: '#5B4B8A',
    },
    name: { marginTop: 7, fontSize: 12, fontWeight: '700', color: colors.ink },
    character: { marginTop: 1, fontSize: 11, color: colors.gray },
    recommendationCard: { width: 92 },
    poster: {
      width: 92,
      height: 130,
      alignItems: 'center',
      justifyContent: 'center',
      overflow: 'hidden',
      borderRadius: radius.sm,
      backgroundColor: '#5B4B8A',
    },
    title: { marginTop: 6, fontSize: 12, lineHeight: 16, fontWeight: '600', color: colors.ink },
  });
