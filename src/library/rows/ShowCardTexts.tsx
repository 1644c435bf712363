import { StyleSheet, Text, View } from 'react-native';

import type { LibraryTvRow } from '@/tracking/libraryRow';
import type { EffectiveUpNext } from '@/tracking/progress/effectiveUpNext';
import { computeUpNextRemaining } from '@/tracking/progress/statusRules';
import { rewatchCount } from '@/tracking/rowFields';
import { SCALE } from '@/ui/motion';
import { PressableScale } from '@/ui/PressableScale';
import { type ThemePalette, typography } from '@/ui/theme';
import { useStyles } from '@/ui/useStyles';

// The texts of a card are the same in every language.

const twoDigits = (number: number) => String(number).padStart(2, '0');

/** "S01 | E03". */
function cardCode(season: number, episode: number): string {
  return `S${twoDigits(season)} | E${twoDigits(episode)}`;
}

/** Episodes that can be watched after the up next, 0 when there is none or it is unknown. */
function episodesAfterUpNext(row: LibraryTvRow): number {
  const { aired_episodes: aired, watched_count: watched, total_episodes: total } = row;
  return computeUpNextRemaining(aired, watched, total) ?? row.up_next_remaining ?? 0;
}

/** The line of a card that names no episode. */
function plainLine(row: LibraryTvRow, showsRewatches: boolean): string {
  if (row.media_type === 'movie') return 'Movie';
  const passes = rewatchCount(row);
  if (showsRewatches && passes > 0) return `Completed · ×${passes} rewatch`;
  const watched = `Episode ${row.watched_count ?? 0}`;
  return row.total_episodes ? `${watched} of ${row.total_episodes}` : watched;
}

type Props = {
  row: LibraryTvRow;
  upNext: EffectiveUpNext | null;
  isHistory: boolean;
  onOpenEpisode?: (row: LibraryTvRow) => void;
};

/** Title and episode of a card. */
export function ShowCardTexts({ row, upNext, isHistory, onOpenEpisode }: Props) {
  const styles = useStyles(getStyles);
  const passes = rewatchCount(row);
  return (
    <View style={styles.column}>
      <Text style={styles.title} numberOfLines={1}>
        {row.title}
      </Text>
      {isHistory ? (
        <LastWatched row={row} />
      ) : upNext ? (
        <UpNext row={row} upNext={upNext} onOpenEpisode={onOpenEpisode} />
      ) : (
        <Text style={styles.name} numberOfLines={1}>
          {plainLine(row, true)}
        </Text>
      )}
      {passes > 0 && upNext && (isHistory || row.status === 'completed') && (
        <Text style={styles.rewatch}>{`×${passes} rewatch`}</Text>
      )}
    </View>
  );
}

type UpNextProps = Pick<Props, 'row' | 'onOpenEpisode'> & { upNext: EffectiveUpNext };

function UpNext({ row, upNext, onOpenEpisode }: UpNextProps) {
  const styles = useStyles(getStyles);
  const remaining = episodesAfterUpNext(row);
  return (
    <>
      <PressableScale
        onPress={onOpenEpisode && (() => onOpenEpisode(row))}
        scaleTo={SCALE.pressIcon}
        hitSlop={8}
        accessibilityRole="button"
      >
        <Text style={styles.code} numberOfLines={1}>
          {cardCode(upNext.season, upNext.episode)}
          {remaining > 0 && <Text style={styles.remaining}>{` +${remaining}`}</Text>}
        </Text>
      </PressableScale>
      {upNext.name && (
        <Text style={styles.name} numberOfLines={1}>
          {upNext.name}
        </Text>
      )}
    </>
  );
}

function LastWatched({ row }: { row: LibraryTvRow }) {
  const styles = useStyles(getStyles);
  const { last_watched_season: season, last_watched_episode: episode } = row;
  if (!season || !episode) return <Text style={styles.name}>{plainLine(row, false)}</Text>;
  return (
    <>
      <Text style={styles.code}>{cardCode(season, episode)}</Text>
      {row.last_watched_episode_name && (
        <Text style={styles.name} numberOfLines={1}>
          {row.last_watched_episode_name}
        </Text>
      )}
    </>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    // Each text is as wide as it has to be and stands at the start, whichever way it reads itself.
    column: { flex: 1, minWidth: 0, alignItems: 'flex-start', gap: 3 },
    title: {
      ...typography.body,
      maxWidth: '100%',
      fontSize: 15,
      fontWeight: '700',
      color: colors.ink,
    },
    code: { ...typography.body, maxWidth: '100%', fontWeight: '800', color: colors.ink },
    remaining: { fontSize: 11.5, fontWeight: '700', color: colors.gray },
    name: { ...typography.caption, maxWidth: '100%', fontSize: 12, color: colors.gray },
    rewatch: { ...typography.caption, fontWeight: '700', color: colors.primary },
  });
