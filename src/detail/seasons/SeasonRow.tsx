import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, Text, View } from 'react-native';

import { useI18nLayout } from '@/i18n/useI18nLayout';
import { useTranslation } from '@/i18n/useTranslation';
import { PressableScale } from '@/ui/PressableScale';
import { radius, type ThemePalette } from '@/ui/theme';
import { useTheme } from '@/ui/ThemeProvider';
import { useStyles } from '@/ui/useStyles';
import { VondrelLogo } from '@/ui/VondrelLogo';

import { seasonTitle, type SeasonViewProps, seasonYear, watchedWidth } from './seasonFacts';
import { SeasonStatusButton } from './SeasonStatusButton';

type Props = SeasonViewProps & {
  /** The season's episodes show below the row. */
  expanded: boolean;
  /** Without the gap that keeps the next row away. */
  isLast: boolean;
};

/** One season as a line of the compact list. */
export function SeasonRow({ season, progress, expanded, isLast, ...others }: Props) {
  const { onPress, onToggleWatched, isCaughtUp, busy, upcoming = false } = others;
  const { t } = useTranslation();
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  const { textAlign } = useI18nLayout();
  const title = seasonTitle(t, season);
  const { status, watched, total } = progress;
  const episodes =
    status === 'completed'
      ? t('showDetail.seasons.episodes', { count: total })
      : t('showDetail.seasons.continue', { done: watched, total: total || '?' });

  const row = (
    <PressableScale
      accessibilityRole="button"
      accessibilityLabel={`${title}. ${episodes}`}
      accessibilityState={{ expanded }}
      hitSlop={0}
      onPress={onPress}
      style={styles.row}
    >
      <View style={styles.badge}>
        <Text style={styles.number}>{season.season_number}</Text>
      </View>
      <View style={styles.names}>
        <Text style={[styles.title, { textAlign }]} numberOfLines={1}>
          {title}
        </Text>
        <View style={styles.meta}>
          <Text style={styles.year}>{seasonYear(t, season)}</Text>
          <VondrelLogo size={11} style={styles.logo} />
        </View>
      </View>
      <Text style={[styles.episodes, { textAlign }]}>{episodes}</Text>
      <View style={styles.track}>
        <View style={[styles.fill, { width: watchedWidth(progress) }]} />
      </View>
      <View style={styles.statusRoom} />
      <Ionicons
        name={expanded ? 'chevron-up' : 'chevron-down'}
        size={CHEVRON}
        color={colors.gray}
      />
    </PressableScale>
  );
  // The button stands over its room in the row: a button holds no other button.
  return (
    <View style={!isLast && styles.gap}>
      {row}
      <View style={styles.statusPlace}>
        <SeasonStatusButton
          variant="row"
          status={status}
          clears={isCaughtUp}
          busy={busy}
          upcoming={upcoming}
          title={title}
          onPress={() => onToggleWatched?.(season)}
        />
      </View>
    </View>
  );
}

const GAP = 10;
const CHEVRON = 16;

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    row: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: GAP,
      padding: GAP,
      borderWidth: StyleSheet.hairlineWidth,
      borderColor: colors.border,
      borderRadius: radius.md,
      backgroundColor: colors.card,
    },
    gap: { marginBottom: 8 },
    statusRoom: { width: 22 },
    statusPlace: {
      position: 'absolute',
      top: 0,
      bottom: 0,
      end: GAP + CHEVRON + GAP,
      justifyContent: 'center',
      pointerEvents: 'box-none',
    },
    badge: {
      width: 28,
      height: 28,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: 8,
      backgroundColor: colors.cardAlt,
    },
    number: { fontSize: 13, fontWeight: '900', color: colors.ink },
    names: { width: 92 },
    title: { fontSize: 13, fontWeight: '700', color: colors.ink },
    meta: { flexDirection: 'row', alignItems: 'center', gap: 8, marginTop: 2 },
    year: { fontSize: 11, color: colors.gray },
    logo: { opacity: 0.4 },
    episodes: { width: 78, fontSize: 10.5, color: colors.gray },
    track: {
      flex: 1,
      height: 4,
      overflow: 'hidden',
      borderRadius: radius.pill,
      backgroundColor: colors.cardAlt,
    },
    fill: { height: '100%', borderRadius: radius.pill, backgroundColor: colors.primary },
  });
