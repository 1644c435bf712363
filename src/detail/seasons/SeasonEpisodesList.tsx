import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';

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
import { useStyles } from '@/ui/useStyles';

import { EpisodeRow } from './EpisodeRow';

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

  if (loading) return <ActivityIndicator color={colors.ink} style={styles.spinner} />;
  if (!episodes?.length) {
    return (
      <Text style={[styles.empty, { textAlign }]}>{t('showDetail.seasons.seasonNotAired')}</Text>
    );
  }
  const ticked = new Set(props.watchedEpisodes);
  const rows = episodes.map((episode) => {
    const key = episodeKey(episode.season_number, episode.episode_number);
    return {
      episode,
      key,
      watched: ticked.has(key),
      watchable: fullyAired || isEpisodeWatchable(episode, details, now),
    };
  });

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
      {rows.map(({ episode, key, watched, watchable }) => (
        <EpisodeRow
          key={episode.id ?? key}
          episode={episode}
          watched={watched}
          now={now}
          tickable={watched || watchable}
          onToggle={() => props.onToggleEpisode(episode.season_number, episode.episode_number)}
          onPress={onEpisodePress && (() => onEpisodePress(episode))}
        />
      ))}
    </View>
  );
}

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
  });
