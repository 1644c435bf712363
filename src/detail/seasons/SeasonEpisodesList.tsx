import Ionicons from '@expo/vector-icons/Ionicons';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';

import { airStampLabel } from '@/catalog/englishDateLabels';
import type { TmdbTitleDetails } from '@/catalog/tmdbRecords';
import { MINUTE_MS } from '@/core/calendarDay';
import { usePresentTime } from '@/core/usePresentTime';
import { useI18nLayout } from '@/i18n/useI18nLayout';
import { useTranslation } from '@/i18n/useTranslation';
import type { DisplayEpisode } from '@/tracking/displaySeasons';
import { type EpisodeKey, episodeKey } from '@/tracking/episodeKeys';
import { isEpisodeWatchable } from '@/tracking/progress/watchableEpisodes';
import { SCALE } from '@/ui/motion';
import { PressableScale } from '@/ui/PressableScale';
import { radius, type ThemePalette } from '@/ui/theme';
import { useTheme } from '@/ui/ThemeProvider';
import { useInSteps } from '@/ui/useInSteps';
import { useStyles } from '@/ui/useStyles';

type Props = {
  episodes: DisplayEpisode[] | null | undefined;
  watchedEpisodes: EpisodeKey[] | null | undefined;
  /** In TMDB's numbering, under which the tick is stored. */
  onToggleEpisode: (season: number, episode: number) => void;
  onEpisodePress?: (episode: DisplayEpisode) => void;
  onCheckAll?: () => void;
  loading: boolean;
  details: TmdbTitleDetails | null | undefined;
  /** Every episode of the series has aired, whatever the dates say. */
  fullyAired?: boolean;
};

/** The episodes of the open season with their ticks. */
export function SeasonEpisodesList(props: Props) {
  const { episodes, loading, details, fullyAired = false, onCheckAll, onEpisodePress } = props;
  const { t } = useTranslation();
  const now = new Date(usePresentTime(MINUTE_MS));
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  const { textAlign } = useI18nLayout();

  const ticked = new Set(props.watchedEpisodes);
  const rows = (episodes ?? []).map((episode) => {
    const key = episodeKey(episode.season_number, episode.episode_number);
    return {
      episode,
      key,
      watched: ticked.has(key),
      watchable: fullyAired || isEpisodeWatchable(episode, details, now),
    };
  });
  const shownRows = useInSteps(rows);

  if (loading) return <ActivityIndicator color={colors.ink} style={styles.spinner} />;
  if (!rows.length) {
    return (
      <Text style={[styles.empty, { textAlign }]}>{t('showDetail.seasons.seasonNotAired')}</Text>
    );
  }

  return (
    <View>
      {onCheckAll && rows.some(({ watched, watchable }) => watchable && !watched) && (
        <View style={styles.toolbar}>
          <PressableScale
            accessibilityRole="button"
            scaleTo={SCALE.pressIcon}
            onPress={onCheckAll}
            style={styles.checkAll}
          >
            <Text style={styles.checkAllLabel}>{t('showDetail.seasons.checkAll')}</Text>
          </PressableScale>
        </View>
      )}
      {shownRows.map(({ episode, key, watched, watchable }) => (
        <EpisodeRow
          key={episode.id ?? key}
          episode={episode}
          watched={watched}
          now={now}
          tickable={watched || watchable}
          onToggle={props.onToggleEpisode}
          onPress={onEpisodePress}
        />
      ))}
    </View>
  );
}

type EpisodeRowProps = {
  episode: DisplayEpisode;
  watched: boolean;
  /** The time that the air label goes by. */
  now: Date;
  /** Watched, or aired: only then is there something to tick. */
  tickable: boolean;
  onToggle: Props['onToggleEpisode'];
  onPress: Props['onEpisodePress'];
};

/** One episode of the open season: name, air time and its tick. */
function EpisodeRow({ episode, watched, now, tickable, onToggle, onPress }: EpisodeRowProps) {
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
      hitSlop={9}
      onPress={() => onToggle(episode.season_number, episode.episode_number)}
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
        <PressableScale
          accessibilityRole="button"
          hitSlop={0}
          onPress={() => onPress(episode)}
          style={styles.row}
        >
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
    spinner: { marginVertical: 12 },
    empty: { padding: 14, fontSize: 12.5, color: colors.gray },
    toolbar: { alignItems: 'flex-end', paddingHorizontal: 14, paddingVertical: 10 },
    checkAll: {
      paddingHorizontal: 12,
      paddingVertical: 6,
      borderWidth: StyleSheet.hairlineWidth,
      borderColor: colors.border,
      borderRadius: radius.pill,
      backgroundColor: colors.cardAlt,
    },
    checkAllLabel: { fontSize: 12, fontWeight: '700', color: colors.ink },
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
