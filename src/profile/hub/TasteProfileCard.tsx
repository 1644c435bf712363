import { useEffect, useState } from 'react';
import { type StyleProp, StyleSheet, type TextStyle, View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import type { Translate } from '@/i18n/textKeys';
import { useTranslation } from '@/i18n/useTranslation';
import {
  buildTasteView,
  TASTE_SCOPES,
  type TasteProfile,
  type TasteScope,
  type TasteView,
} from '@/taste/tasteProfile';
import { Chip, type ChipProps } from '@/ui/controls/Chip';
import { NO_FIGURE } from '@/ui/formatCompact';
import { Icon } from '@/ui/Icon';
import type { IconName } from '@/ui/iconName';
import { useShortLines, useTextWidth } from '@/ui/largeText';
import { Card } from '@/ui/list/Card';
import { DURATION, TIMING } from '@/ui/motion/motion';
import { useCountUp } from '@/ui/motion/useCountUp';
import { GoalDonutChart } from '@/ui/rings/GoalDonutChart';
import { StatRing } from '@/ui/rings/StatRing';
import { EmptyState } from '@/ui/states/EmptyState';
import { ErrorState } from '@/ui/states/ErrorState';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useStyles } from '@/ui/theme/useStyles';

import { AnimatedProgressBar } from './AnimatedProgressBar';

/** The hub's own; at 0 the profile's are shown. */
type Counts = { moviesWatched?: number; episodesWatched?: number };

type Props = Counts & {
  /** Undefined when it could not be read. */
  profile: TasteProfile | undefined;
  onRetry: () => void;
};

const COUNT_UP_MS = DURATION.base + 200;

function localizedDiversityCopy(t: Translate, percent: number): string {
  if (percent >= 70) return t('profile.tasteProfile.diversity.great');
  if (percent >= 40) return t('profile.tasteProfile.diversity.solid');
  return t(`profile.tasteProfile.diversity.${percent > 0 ? 'starting' : 'unlock'}`);
}

/** The genres that the user watches most, for all titles, films or series. */
export function TasteProfileCard({ profile, onRetry, ...counts }: Props) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const [scope, setScope] = useState<TasteScope>('all');

  return (
    <Card role="group" aria-label={t('profile.tasteProfile.aria')} style={styles.card}>
      <View style={styles.texts}>
        <Text variant="caption" weight="800" color="primary" style={styles.capitals}>
          {t('profile.tasteProfile.kicker')}
        </Text>
        <Text variant="title" size={19} heading={2}>
          {t('profile.tasteProfile.title')}
        </Text>
        <Text size={12.5} color="gray">
          {t('profile.tasteProfile.subtitle')}
        </Text>
      </View>

      <View role="tablist" aria-label={t('profile.tasteProfile.scopesAria')} style={styles.line}>
        {TASTE_SCOPES.map((id) => (
          <ScopePill
            key={id}
            label={t(`profile.tasteProfile.scopes.${id}`)}
            selected={id === scope}
            onPress={() => setScope(id)}
          />
        ))}
      </View>

      {profile ? (
        <TasteContent profile={profile} scope={scope} {...counts} />
      ) : (
        <ErrorState message={t('common.requestFailed')} onRetry={onRetry} style={styles.empty} />
      )}
    </Card>
  );
}

type ContentProps = Counts & { profile: TasteProfile; scope: TasteScope };

function TasteContent({ profile, scope, moviesWatched, episodesWatched }: ContentProps) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const view = buildTasteView(profile, scope, { topN: 5, chipN: 4 });
  const opacity = useSharedValue(0);
  const fade = useAnimatedStyle(() => ({ opacity: opacity.get() }));
  useEffect(() => {
    opacity.set(0);
    opacity.set(withTiming(1, TIMING.enter));
  }, [scope, profile, opacity]);

  if (!view.totalWeight) {
    return (
      <EmptyState
        icon="film-outline"
        iconSize={30}
        title={t('profile.tasteProfile.emptyTitle')}
        message={t('profile.tasteProfile.emptyBody')}
        style={styles.empty}
      />
    );
  }
  return (
    <Animated.View style={[styles.content, fade]}>
      <GenreDonut view={view} />
      <View style={[styles.line, styles.stats]}>
        <MiniStat
          icon="star"
          label={t('profile.tasteProfile.favorite')}
          value={view.favorite?.name ?? NO_FIGURE}
        />
        <MiniStat
          icon="apps-outline"
          label={t('profile.tasteProfile.genres')}
          value={(scope === 'all' && profile.uniqueGenres) || view.uniqueInScope}
        />
        <MiniStat
          icon="film-outline"
          label={t('profile.tasteProfile.movies')}
          value={(moviesWatched || profile.moviesWatched).toLocaleString()}
        />
        <MiniStat
          icon="tv-outline"
          label={t('profile.tasteProfile.episodes')}
          value={(episodesWatched || profile.episodesWatched).toLocaleString()}
        />
      </View>
      <GenreBars view={view} />
      <Diversity percent={profile.diversityScore} />
      <GenreChips view={view} />
    </Animated.View>
  );
}

function ScopePill(props: ChipProps) {
  return <Chip accessibilityRole="tab" variant="tinted" haptic {...props} />;
}

function GenreDonut({ view: { slices, top, favorite } }: { view: TasteView }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  // Where "Animation 10%" has no room beside the ring, the names move below it.
  const minWidth = useTextWidth(108);
  return (
    <View style={styles.hero}>
      <View>
        <GoalDonutChart slices={slices} size={168} strokeWidth={20} trackColor={colors.cardAlt} />
        <View accessible style={styles.donutCentre}>
          <Icon name="film" size={18} color="primary" />
          <Text variant="title" size={26} latin>
            {favorite ? `${favorite.pct}%` : NO_FIGURE}
          </Text>
          <Text variant="caption" color="gray" numberOfLines={1}>
            {favorite?.name ?? t('profile.tasteProfile.genre')}
          </Text>
        </View>
      </View>
      <View style={[styles.fill, styles.lines, { minWidth }]}>
        {top.map(({ name, color, pct }) => (
          <View key={name} accessible style={styles.line}>
            <View style={[styles.dot, { backgroundColor: color }]} />
            <Text size={12.5} weight="600" numberOfLines={1} style={styles.fill}>
              {name}
            </Text>
            <Text size={12.5} weight="700" color="gray" latin>
              {`${pct}%`}
            </Text>
          </View>
        ))}
      </View>
    </View>
  );
}

type StatProps = { icon: IconName; label: string; value: string | number };

function MiniStat({ icon, label, value }: StatProps) {
  const styles = useStyles(getStyles);
  return (
    <View accessible style={[styles.stat, useShortLines() && styles.half]}>
      <Icon name={icon} size={15} color="primary" />
      <Text variant="caption" size={10.5} color="gray" numberOfLines={1}>
        {label}
      </Text>
      <Text size={13} weight="800" numberOfLines={1}>
        {value}
      </Text>
    </View>
  );
}

function GenreBars({ view: { top, favorite } }: { view: TasteView }) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  return (
    <View style={styles.lines}>
      <Text variant="caption" weight="800" color="gray" heading={3} style={styles.capitals}>
        {t('profile.tasteProfile.topGenres')}
      </Text>
      {top.map(({ name, icon, color, count }) => (
        <View key={name} accessible style={styles.line}>
          <Icon name={icon} size={15} color={color} />
          <Text size={12.5} weight="600" numberOfLines={1} style={styles.genreName}>
            {name}
          </Text>
          <AnimatedProgressBar
            pct={count / (favorite?.count ?? 1)}
            color={color}
            height={8}
            style={styles.fill}
          />
          <CountUp key={count} value={count} style={styles.count} />
        </View>
      ))}
    </View>
  );
}

/** Runs from 0 to the value when it mounts. */
function CountUp({ value, style }: { value: number; style: StyleProp<TextStyle> }) {
  const shown = useCountUp(value, { duration: COUNT_UP_MS });
  return (
    <Text size={12.5} weight="700" color="gray" align="end" style={style}>
      {shown.toLocaleString()}
    </Text>
  );
}

function Diversity({ percent }: { percent: number }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  return (
    <View accessible style={styles.diversity}>
      <StatRing
        size={52}
        strokeWidth={5}
        progress={percent / 100}
        color={colors.primary}
        trackColor={colors.cardAlt}
      >
        <Text aria-hidden size={12} weight="800" latin>{`${percent}%`}</Text>
      </StatRing>
      <View style={[styles.fill, styles.texts]}>
        <Text weight="800">{localizedDiversityCopy(t, percent)}</Text>
        <Text size={12} color="gray">
          {percent > 0
            ? t('profile.tasteProfile.diversityMore', { percent })
            : t('profile.tasteProfile.diversityBuild')}
        </Text>
      </View>
    </View>
  );
}

function GenreChips({ view: { chips, moreCount } }: { view: TasteView }) {
  const styles = useStyles(getStyles);
  return (
    <View style={styles.chips}>
      {chips.map(({ name, icon, color }) => (
        <View key={name} style={styles.chip}>
          <View style={[styles.dot, { backgroundColor: color }]} />
          <Icon name={icon} size={13} color="gray" />
          <Text variant="caption">{name}</Text>
        </View>
      ))}
      {moreCount > 0 && (
        <View style={styles.chip}>
          <Text variant="caption" color="gray" latin>{`+${moreCount}`}</Text>
        </View>
      )}
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    card: { gap: spacing.lg },
    content: { gap: spacing.lg },
    texts: { gap: 3 },
    capitals: { letterSpacing: 0.8, textTransform: 'uppercase' },
    fill: { flex: 1 },
    line: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
    lines: { gap: 10 },
    hero: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      justifyContent: 'center',
      gap: spacing.lg,
    },
    donutCentre: {
      ...StyleSheet.absoluteFill,
      alignItems: 'center',
      justifyContent: 'center',
      padding: 28,
      pointerEvents: 'none',
    },
    dot: { width: 8, height: 8, borderRadius: 4 },
    stats: { flexWrap: 'wrap' },
    half: { flexBasis: '40%' },
    stat: {
      flexGrow: 1,
      flexBasis: 0,
      alignItems: 'center',
      gap: 3,
      paddingHorizontal: spacing.xs,
      paddingVertical: 10,
      borderRadius: radius.md,
      backgroundColor: colors.cardAlt,
    },
    genreName: { width: 86 },
    count: { minWidth: 36 },
    diversity: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.md,
      padding: spacing.md,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: radius.md,
    },
    chips: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
    chip: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 5,
      paddingHorizontal: 10,
      paddingVertical: 6,
      borderRadius: radius.pill,
      backgroundColor: colors.cardAlt,
    },
    empty: { paddingTop: spacing.sm, paddingBottom: spacing.md },
  });
