import { StyleSheet, View } from 'react-native';

import { localizedEpisodeName } from '@/catalog/localizedEpisodeName';
import { twoDigits } from '@/core/values/twoDigits';
import { useTranslation } from '@/i18n/useTranslation';
import { tapTarget } from '@/platform/tapTarget';
import type { LibraryTvRow } from '@/tracking/libraryRow';
import type { EffectiveUpNext } from '@/tracking/progress/effectiveUpNext';
import { computeUpNextRemaining, releasedProgress } from '@/tracking/progress/statusRules';
import { rewatchCount } from '@/tracking/rowFields';
import { touchSlop } from '@/ui/controls/controlLayout';
import { PressableScale } from '@/ui/controls/PressableScale';
import { useLineLimit } from '@/ui/largeText';
import { SCALE } from '@/ui/motion/motion';
import { Text } from '@/ui/Text';

// The texts of a card are the same in every language, except an episode's name.

/** "S01 | E03". */
function cardCode(season: number, episode: number): string {
  return `S${twoDigits(season)} | E${twoDigits(episode)}`;
}

/** Episodes that can be watched after the up next, 0 when there is none or it is unknown. */
function episodesAfterUpNext(row: LibraryTvRow): number {
  const { aired } = releasedProgress(row);
  return computeUpNextRemaining(aired, row.watched_count, null) ?? row.up_next_remaining ?? 0;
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
  const passes = rewatchCount(row);
  return (
    <View style={styles.column}>
      <Text
        size={15}
        weight="700"
        style={styles.title}
        numberOfLines={useLineLimit()}
        {...tapTarget}
      >
        {row.title}
      </Text>
      {isHistory ? (
        <LastWatched row={row} />
      ) : upNext ? (
        <UpNext row={row} upNext={upNext} onOpenEpisode={onOpenEpisode} />
      ) : (
        <Text variant="caption" size={12} color="gray" style={styles.name} numberOfLines={1}>
          {plainLine(row, true)}
        </Text>
      )}
      {passes > 0 && upNext && (isHistory || row.status === 'completed') && (
        <Text variant="caption" weight="700" color="primary">{`×${passes} rewatch`}</Text>
      )}
    </View>
  );
}

function EpisodeName({ name, episode }: { name?: string | null; episode: number }) {
  const { language } = useTranslation();
  if (!name) return null;
  return (
    <Text
      variant="caption"
      size={12}
      color="gray"
      style={styles.name}
      numberOfLines={1}
      {...tapTarget}
    >
      {localizedEpisodeName(name, { episodeNumber: episode, language })}
    </Text>
  );
}

type UpNextProps = Pick<Props, 'row' | 'onOpenEpisode'> & { upNext: EffectiveUpNext };

function UpNext({ row, upNext, onOpenEpisode }: UpNextProps) {
  const remaining = episodesAfterUpNext(row);
  const code = cardCode(upNext.season, upNext.episode);
  const more = remaining > 0 ? ` +${remaining}` : '';
  return (
    <>
      <PressableScale
        onPress={onOpenEpisode && (() => onOpenEpisode(row))}
        scaleTo={SCALE.pressIcon}
        // Right above is the series' name, where a tap opens the series.
        hitSlop={{ ...touchSlop(16, 28), top: 0 }}
        accessibilityLabel={code + more}
        accessibilityHint={row.title ?? undefined}
        accessibilityRole="button"
      >
        <Text weight="800" style={styles.code} numberOfLines={1}>
          {code}
          {!!more && (
            <Text size={11.5} weight="700" color="gray">
              {more}
            </Text>
          )}
        </Text>
      </PressableScale>
      <EpisodeName name={upNext.name} episode={upNext.episode} />
    </>
  );
}

function LastWatched({ row }: { row: LibraryTvRow }) {
  const { last_watched_season: season, last_watched_episode: episode } = row;
  if (!season || !episode) {
    return (
      <Text variant="caption" size={12} color="gray" style={styles.name}>
        {plainLine(row, false)}
      </Text>
    );
  }
  return (
    <>
      <Text weight="800" style={styles.code}>
        {cardCode(season, episode)}
      </Text>
      <EpisodeName name={row.last_watched_episode_name} episode={episode} />
    </>
  );
}

const styles = StyleSheet.create({
  // Texts shrink to their content, so a cut one keeps its ellipsis in either direction.
  column: { flex: 1, minWidth: 0, alignItems: 'flex-start', gap: 3 },
  title: { maxWidth: '100%' },
  code: { maxWidth: '100%' },
  name: { maxWidth: '100%' },
});
