import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, Text, View } from 'react-native';

import { airStampLabel } from '@/catalog/englishDateLabels';
import { useI18nLayout } from '@/i18n/useI18nLayout';
import { useTranslation } from '@/i18n/useTranslation';
import type { DisplayEpisode } from '@/tracking/displaySeasons';
import { SCALE } from '@/ui/motion';
import { PressableScale } from '@/ui/PressableScale';
import type { ThemePalette } from '@/ui/theme';
import { useTheme } from '@/ui/ThemeProvider';
import { useStyles } from '@/ui/useStyles';

type Props = {
  episode: DisplayEpisode;
  watched: boolean;
  /** The time that the air label goes by. */
  now: Date;
  /** Watched, or aired: only then is there something to tick. */
  tickable: boolean;
  onToggle: () => void;
  onPress?: () => void;
};

/** One episode of the open season: name, air time and its tick. */
export function EpisodeRow({ episode, watched, now, tickable, onToggle, onPress }: Props) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  const { textAlign, writingDirection } = useI18nLayout();
  const title = `${episode.display_episode_number}. ${episode.name ?? ''}`;
  const hasDate = Boolean(episode.airstamp || episode.air_date);

  const texts = (
    <View style={styles.texts}>
      {/* Apart, as a name in the other writing direction would take the number to its other side. */}
      <View style={[styles.titleLine, !tickable && styles.dimmed]}>
        <Text style={[styles.title, { writingDirection }]}>{episode.display_episode_number}.</Text>
        <Text style={[styles.title, styles.name]} numberOfLines={1}>
          {episode.name}
        </Text>
      </View>
      {hasDate && (
        <Text style={[styles.date, { textAlign }]}>
          {airStampLabel(episode.airstamp, episode.air_date, now)}
        </Text>
      )}
    </View>
  );
  const tick = tickable ? (
    <PressableScale
      accessibilityRole="checkbox"
      accessibilityLabel={title}
      accessibilityState={{ checked: watched }}
      scaleTo={SCALE.pressIcon}
      hitSlop={8}
      onPress={onToggle}
      style={[styles.tick, watched && styles.watched]}
    >
      <Ionicons name="checkmark" size={14} color={watched ? colors.onPrimary : colors.gray} />
    </PressableScale>
  ) : (
    <View
      accessible
      accessibilityRole="image"
      accessibilityLabel={t('showDetail.seasons.notAiredYet')}
      style={[styles.tick, styles.clock]}
    >
      <Ionicons name="time-outline" size={15} color={colors.gray} />
    </View>
  );

  // The tick stands over the row, not in it: a button holds no other button.
  return (
    <View style={styles.frame}>
      {onPress ? (
        <PressableScale accessibilityRole="button" hitSlop={0} onPress={onPress} style={styles.row}>
          {texts}
        </PressableScale>
      ) : (
        <View style={styles.row}>{texts}</View>
      )}
      <View style={styles.tickPlace}>{tick}</View>
    </View>
  );
}

const TICK = 26;
const SIDE = 14;

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    frame: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: colors.border },
    row: { paddingStart: SIDE, paddingEnd: SIDE + TICK + 10, paddingVertical: 10 },
    texts: { minHeight: TICK, justifyContent: 'center' },
    titleLine: { flexDirection: 'row', gap: 4 },
    // The padding keeps the last letter whole where widths are rounded.
    name: { flexShrink: 1, paddingEnd: 2 },
    title: { fontSize: 13, lineHeight: 18, color: colors.ink },
    dimmed: { opacity: 0.7 },
    date: { marginTop: 2, fontSize: 11, lineHeight: 15, color: colors.gray },
    tickPlace: {
      position: 'absolute',
      top: 0,
      bottom: 0,
      end: SIDE,
      justifyContent: 'center',
      pointerEvents: 'box-none',
    },
    tick: {
      width: TICK,
      height: TICK,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: TICK / 2,
      backgroundColor: colors.cardAlt,
    },
    watched: { backgroundColor: colors.primary },
    clock: { borderWidth: 1.5, borderColor: colors.border, backgroundColor: 'transparent' },
  });
