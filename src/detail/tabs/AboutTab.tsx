import Ionicons from '@expo/vector-icons/Ionicons';
import { useNavigation } from '@react-navigation/native';
import type { ReactNode } from 'react';
import { ActivityIndicator, ScrollView, StyleSheet, Text, View } from 'react-native';

import type { MediaType, TmdbCastMember, TmdbTitleDetails } from '@/catalog/tmdbRecords';
import { hasScreen } from '@/core/screensToCome';
import { useI18nLayout } from '@/i18n/useI18nLayout';
import { useTranslation } from '@/i18n/useTranslation';
import { CrossFade } from '@/ui/CrossFade';
import type { IconName } from '@/ui/iconName';
import { radius, spacing, type ThemePalette } from '@/ui/theme';
import { useTheme } from '@/ui/ThemeProvider';
import { useStyles } from '@/ui/useStyles';

import { activityDate, airingDay, episodeMinutes } from './airFacts';
import { CastCard } from './CastCard';
import { RecommendationCard } from './RecommendationCard';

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
  });
