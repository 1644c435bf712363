import { StyleSheet, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { PressableScale } from '@/ui/controls/PressableScale';
import { NO_FIGURE } from '@/ui/formatCompact';
import { Icon } from '@/ui/Icon';
import { VondrelLogo } from '@/ui/pictures/VondrelLogo';
import { ProgressBar } from '@/ui/states/ProgressBar';
import { Text } from '@/ui/Text';
import { radius, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { seasonTitle, type SeasonViewProps, seasonYear, watchedShare } from './seasonFacts';
import { SeasonStatusButton } from './SeasonStatusButton';

type Props = SeasonViewProps & {
  /** The season's episodes show below the row. */
  expanded: boolean;
  /** Drops the gap below the row. */
  isLast: boolean;
};

/** One season as a line of the compact list. */
export function SeasonRow({ season, progress, expanded, isLast, ...others }: Props) {
  const { onPress, onToggleWatched, isCaughtUp, busy, disabled, upcoming } = others;
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const title = seasonTitle(t, season);
  const { status, watched, total } = progress;
  const episodes =
    status === 'completed'
      ? t('showDetail.seasons.episodes', { count: total })
      : t('showDetail.seasons.continue', {
          done: disabled ? NO_FIGURE : watched,
          total: total || '?',
        });

  const row = (
    <PressableScale
      accessibilityRole="button"
      accessibilityState={{ expanded }}
      hitSlop={0}
      onPress={onPress}
      style={styles.row}
    >
      <View aria-hidden style={styles.badge}>
        <Text size={13} weight="900">
          {season.season_number}
        </Text>
      </View>
      <View style={styles.names}>
        <Text size={13} weight="700" numberOfLines={1}>
          {title}
        </Text>
        <View style={styles.meta}>
          <Text size={11} weight="400" color="gray">
            {seasonYear(t, season)}
          </Text>
          <VondrelLogo decorative size={11} style={styles.logo} />
        </View>
      </View>
      <Text size={10.5} weight="400" color="gray" style={styles.episodes}>
        {episodes}
      </Text>
      <ProgressBar
        progress={watchedShare(progress)}
        height={4}
        trackColor="cardAlt"
        style={styles.track}
      />
      <View style={styles.statusSpacer} />
      <Icon name={expanded ? 'chevron-up' : 'chevron-down'} size={CHEVRON} color="gray" />
    </PressableScale>
  );
  // The status button overlays the row, because buttons can't be nested.
  return (
    <View style={!isLast && styles.gap}>
      {row}
      <View style={styles.statusOverlay}>
        <SeasonStatusButton
          variant="row"
          status={status}
          clears={isCaughtUp}
          busy={busy}
          disabled={disabled}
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
    statusSpacer: { width: 22 },
    statusOverlay: {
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
    names: { width: 92 },
    meta: { flexDirection: 'row', alignItems: 'center', gap: 8, marginTop: 2 },
    logo: { opacity: 0.4 },
    episodes: { width: 78 },
    track: { flex: 1 },
  });
