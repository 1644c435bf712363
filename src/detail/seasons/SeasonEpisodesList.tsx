import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import { airStampLabel } from '@/catalog/englishDateLabels';
import { type EpisodeKey, episodeKey } from '@/catalog/episodeKeys';
import { localizedEpisodeName } from '@/catalog/localizedEpisodeName';
import type { TmdbTitleDetails } from '@/catalog/tmdbRecords';
import { usePresentTime } from '@/core/hooks/usePresentTime';
import { useStableHandler } from '@/core/hooks/useStableHandler';
import { MINUTE_MS } from '@/core/values/calendarDay';
import { MARK_SIZE, NotAiredMark, WatchedMark } from '@/detail/EpisodeMark';
import { useI18nLayout } from '@/i18n/useI18nLayout';
import { useTranslation } from '@/i18n/useTranslation';
import type { DisplayEpisode } from '@/tracking/displaySeasons';
import { isEpisodeWatchable } from '@/tracking/progress/watchableEpisodes';
import { Button } from '@/ui/controls/Button';
import { touchSlop } from '@/ui/controls/controlLayout';
import { PressableScale } from '@/ui/controls/PressableScale';
import { useInSteps } from '@/ui/list/useInSteps';
import { SCALE } from '@/ui/motion/motion';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import type { ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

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
  disabled?: boolean;
};

/** The episodes of the open season with their ticks. */
export function SeasonEpisodesList(props: Props) {
  const { episodes, loading, details, fullyAired = false, onCheckAll, onEpisodePress } = props;
  const { t } = useTranslation();
  const now = usePresentTime(MINUTE_MS);
  const toggle = useStableHandler(props.onToggleEpisode);
  const openEpisode = useStableHandler((episode: DisplayEpisode) => onEpisodePress?.(episode));
  const styles = useStyles(getStyles);

  const ticked = new Set(props.watchedEpisodes);
  const rows = (episodes ?? []).map((episode) => {
    const key = episodeKey(episode.season_number, episode.episode_number);
    return {
      episode,
      key,
      watched: ticked.has(key),
      watchable: fullyAired || isEpisodeWatchable(episode, details, new Date(now)),
    };
  });
  const shownRows = useInSteps(rows);

  if (loading) return <Spinner color="ink" style={styles.spinner} />;
  if (!rows.length) {
    return (
      <Text size={12.5} weight="400" color="gray" style={styles.empty}>
        {t('showDetail.seasons.seasonNotAired')}
      </Text>
    );
  }

  return (
    <View>
      {onCheckAll && rows.some(({ watched, watchable }) => watchable && !watched) && (
        <View style={styles.toolbar}>
          <Button
            variant="secondary"
            size="small"
            pill
            label={t('showDetail.seasons.checkAll')}
            scaleTo={SCALE.pressIcon}
            hitSlop={touchSlop(28)}
            disabled={props.disabled}
            onPress={onCheckAll}
            style={styles.checkAll}
            labelStyle={styles.checkAllLabel}
          />
        </View>
      )}
      {shownRows.map(({ episode, key, watched, watchable }) => (
        <EpisodeRow
          key={episode.id ?? key}
          episode={episode}
          watched={watched}
          now={now}
          tickable={watched || watchable}
          disabled={props.disabled}
          onToggle={toggle}
          onPress={onEpisodePress && openEpisode}
        />
      ))}
    </View>
  );
}

type EpisodeRowProps = {
  episode: DisplayEpisode;
  watched: boolean;
  /** In milliseconds: a new Date would render the row again. */
  now: number;
  /** Watched or aired. */
  tickable: boolean;
  disabled?: boolean;
  onToggle: Props['onToggleEpisode'];
  onPress: Props['onEpisodePress'];
};

/** One episode of the open season: name, air time and its tick. */
// A tick changes one row. Some anime have a thousand in one season.
const EpisodeRow = memo(function EpisodeRow(props: EpisodeRowProps) {
  const { episode, watched, now, tickable, disabled, onToggle, onPress } = props;
  const { t, language } = useTranslation();
  const styles = useStyles(getStyles);
  const { writingDirection } = useI18nLayout();
  const episodeNumber = episode.display_episode_number;
  const name = localizedEpisodeName(episode.name, { episodeNumber, language });
  const title = `${episodeNumber}. ${name}`;
  const hasDate = Boolean(episode.airstamp || episode.air_date);

  const texts = (
    <View style={styles.texts}>
      {/* Two texts: in one, a name in the other writing direction would move the number. */}
      <View style={[styles.titleLine, !tickable && styles.dimmed]}>
        <Text size={13} weight="400" style={[styles.title, { writingDirection }]}>
          {episodeNumber}.
        </Text>
        <Text size={13} weight="400" style={[styles.title, styles.name]} numberOfLines={1}>
          {name}
        </Text>
      </View>
      {hasDate && (
        <Text size={11} weight="400" color="gray" style={styles.date}>
          {airStampLabel(episode.airstamp, episode.air_date, new Date(now))}
        </Text>
      )}
    </View>
  );
  const tick = tickable ? (
    <PressableScale
      accessibilityRole="checkbox"
      accessibilityLabel={title}
      accessibilityState={{ checked: watched, disabled }}
      scaleTo={SCALE.pressIcon}
      hitSlop={touchSlop(MARK_SIZE, MARK_SIZE)}
      disabled={disabled}
      onPress={() => onToggle(episode.season_number, episode.episode_number)}
    >
      <WatchedMark checked={watched} />
    </PressableScale>
  ) : (
    <NotAiredMark label={t('showDetail.seasons.notAiredYet')} />
  );

  // The tick overlays the row, because buttons can't be nested.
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
        <View accessible style={styles.row}>
          {texts}
        </View>
      )}
      <View style={styles.tickOverlay}>{tick}</View>
    </View>
  );
});

const SIDE = 14;

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    spinner: { marginVertical: 12 },
    empty: { padding: 14 },
    toolbar: { alignItems: 'flex-end', paddingHorizontal: 14, paddingVertical: 10 },
    checkAll: { minHeight: 28, borderWidth: StyleSheet.hairlineWidth },
    checkAllLabel: { fontSize: 12 },
    frame: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: colors.border },
    row: { paddingStart: SIDE, paddingEnd: SIDE + MARK_SIZE + 10, paddingVertical: 10 },
    texts: { minHeight: MARK_SIZE, justifyContent: 'center' },
    titleLine: { flexDirection: 'row', gap: 4 },
    // The padding keeps the last letter whole where widths are rounded.
    name: { flexShrink: 1, paddingEnd: 2 },
    title: { lineHeight: 18 },
    dimmed: { opacity: 0.7 },
    date: { marginTop: 2, lineHeight: 15 },
    tickOverlay: {
      position: 'absolute',
      top: 0,
      bottom: 0,
      end: SIDE,
      justifyContent: 'center',
      pointerEvents: 'box-none',
    },
  });
