import { memo, useState, useEffectEvent, useEffect } from 'react';
import { View, StyleSheet } from 'react-native';

import { countWatched } from '@/catalog/episodeKeys';
import { localizedEpisodeName } from '@/catalog/localizedEpisodeName';
import { getTvShowDetails, getSeasonEpisodes } from '@/catalog/tmdb';
import type { TmdbEpisode } from '@/catalog/tmdbRecords';
import { useIsMounted } from '@/core/hooks/useIsMounted';
import { useStableHandler } from '@/core/hooks/useStableHandler';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { logWarning } from '@/core/log';
import { HOUR_MS } from '@/core/values/calendarDay';
import { useAction } from '@/core/writing/useAction';
import { useTranslation } from '@/i18n/useTranslation';
import { showDialog } from '@/platform/dialog';
import type { OwnProgress } from '@/together/group/groupView';
import { layout } from '@/together/layout';
import type { GroupItem } from '@/together/service/groupRecords';
import { isEpisodeWatchable } from '@/tracking/progress/watchableEpisodes';
import { regularSeasons } from '@/tracking/showFacts';
import { useLibraryChanges } from '@/tracking/useLibraryChanges';
import { CheckMark } from '@/ui/controls/Checkbox';
import { Chip } from '@/ui/controls/Chip';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Icon } from '@/ui/Icon';
import { Rail } from '@/ui/list/Rail';
import { useInSteps } from '@/ui/list/useInSteps';
import { ErrorState } from '@/ui/states/ErrorState';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { type ThemePalette, spacing } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import {
  afterToggle,
  type Series,
  isBeforeItsHour,
  openChecklist,
  refreshChecklist,
  type Checklist,
  checklistOfRow,
  type Toggle,
  withToggle,
  episodeTotal,
  reachedEpisode,
  saveToggle,
  keyOfEpisode,
} from './checklist';

type Props = {
  item: GroupItem;
  /**
   * Whether the viewer has finished the series with this group. The checklist waits while that is
   * unknown: a wrong "no" would start a rewatch pass.
   */
  isWatchedInGroup: boolean | undefined;
  /** Called at each tap, before anything is written. */
  onProgress: (progress: OwnProgress) => void;
  /** The progress that `onProgress` reported was not stored. */
  onFailed: () => void;
  onOpenFeedback: (episode: TmdbEpisode) => void;
};

async function readSeries(tmdbId: number): Promise<Series> {
  const details = await getTvShowDetails(tmdbId);
  const first = regularSeasons(details.seasons)[0]?.season_number ?? 1;
  return { details, episodesBySeason: { [first]: await getSeasonEpisodes(tmdbId, first) } };
}

/** The viewer's own ticks on the group's current series. */
export function GroupTvEpisodes({ item, isWatchedInGroup, onFailed, ...handlers }: Props) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  // The page can stay open for days, while new episodes come out and other devices tick.
  const series = useFocusLoad(() => readSeries(item.tmdb_id), {
    tag: '[together] episodes load failed:',
    gate: { ttlMs: HOUR_MS },
  });
  const checklist = useFocusLoad<Checklist>(
    (_, getShown) => {
      const shown = getShown();
      return shown && series.data
        ? refreshChecklist(shown, series.data)
        : openChecklist(item, !!isWatchedInGroup);
    },
    {
      tag: '[together] checklist load failed:',
      // When the group begins the series anew, it may be time for a rewatch pass.
      key: item.watch_cycle_started_at,
      enabled: isWatchedInGroup !== undefined,
    },
  );
  const [writeError, setWriteError] = useState<string | null>(null);
  const error =
    writeError ?? (checklist.data ? null : checklist.error) ?? (series.data ? null : series.error);

  const isMounted = useIsMounted();
  // The viewer may be on another tab by the time a tick fails.
  function onWriteError(message: string) {
    onFailed();
    if (isMounted()) setWriteError(message);
    else showDialog(t('together.group.errors.updateEpisode'), message);
  }

  function retry() {
    void Promise.all([checklist.reload(), series.data ?? series.reload()]).then(() =>
      setWriteError(null),
    );
  }

  return (
    <View style={styles.checklist}>
      {error !== null ? (
        <ErrorState
          inline
          message={error || t('together.group.errors.updateEpisode')}
          onRetry={retry}
          style={styles.error}
        />
      ) : checklist.data && series.data ? (
        <EpisodeList
          item={item}
          checklist={checklist.data}
          first={series.data}
          onSaved={checklist.setData}
          onError={onWriteError}
          {...handlers}
        />
      ) : (
        <>
          <Spinner />
          <Text variant="caption" color="gray" align="center">
            {t('together.group.shared.episodes.loading')}
          </Text>
        </>
      )}
    </View>
  );
}

/** Adds the later seasons to the first as they arrive. One that failed is asked for again when it is selected. */
function useSeasons(tmdbId: number, first: Series) {
  const [later, setLater] = useState<Series['episodesBySeason']>({});
  const episodesBySeason = { ...later, ...first.episodesBySeason };
  const numbers = regularSeasons(first.details.seasons).map((season) => season.season_number);
  const loadSeason = (season: number) =>
    getSeasonEpisodes(tmdbId, season).then(
      (episodes) => setLater((held) => ({ ...held, [season]: episodes })),
      (error) => logWarning('[together] season load failed:', error),
    );
  const loadLater = useEffectEvent(() => {
    for (const season of numbers) if (!first.episodesBySeason[season]) void loadSeason(season);
  });
  useEffect(() => loadLater(), [first]);
  return { series: { details: first.details, episodesBySeason }, numbers, loadSeason };
}

type ListProps = Omit<Props, 'isWatchedInGroup' | 'onFailed'> & {
  checklist: Checklist;
  first: Series;
  onSaved: (checklist: Checklist) => void;
  onError: (message: string) => void;
};

function EpisodeList({
  item,
  checklist,
  first,
  onSaved,
  onError,
  onProgress,
  onOpenFeedback,
}: ListProps) {
  const { t } = useTranslation();
  const { series, numbers, loadSeason } = useSeasons(item.tmdb_id, first);
  const [selectedSeason, setSelectedSeason] = useState(numbers[0] ?? 1);
  const [pending, setPending] = useState<Toggle[]>([]);
  const episodes = useInSteps(series.episodesBySeason[selectedSeason] ?? [], 30);
  const keys = pending.reduce(withToggle, checklist.keys);
  const ticked = new Set(keys);
  const total = episodeTotal(series);

  useLibraryChanges(({ written }) => {
    const row = written?.find(({ id }) => id === checklist.rowId);
    if (row && !pending.length) onSaved(checklistOfRow(row, series));
  });

  const onToggle = useAction((toggle: Toggle) => saveToggle(item, checklist, toggle, series), {
    tag: '[together] tick failed:',
    keyOf: ({ episode }) => keyOfEpisode(episode),
    optimistic: (toggle) => {
      setPending((held) => [...held, toggle]);
      const after = afterToggle({ ...checklist, keys }, toggle, series);
      const reached = reachedEpisode(after.keys);
      onProgress({
        watched: after.status === 'completed',
        season_number: reached?.season ?? null,
        episode_number: reached?.episode ?? null,
      });
    },
    onSuccess: (saved, toggle) => {
      onSaved(saved);
      setPending((held) => held.filter((other) => other !== toggle));
    },
    onError,
  });
  const toggle = useStableHandler((change: Toggle) => void onToggle.run(change));
  const openFeedback = useStableHandler(onOpenFeedback);

  return (
    <>
      <View style={layout.row}>
        <Text weight="800" heading={3} style={layout.fill}>
          {t(
            `together.group.shared.episodes.${checklist.mode === 'rewatching' ? 'rewatch' : 'title'}`,
          )}
        </Text>
        <Text
          variant="caption"
          color="gray"
          latin
        >{`${countWatched(keys)}${total ? ` / ${total}` : ''} eps`}</Text>
      </View>
      {numbers.length > 1 && (
        <Rail gap={6} overhang={7} style={layout.bleed}>
          {numbers.map((season) => (
            <Chip
              key={season}
              variant="tinted"
              label={`S${season}`}
              selected={season === selectedSeason}
              onPress={() => {
                setSelectedSeason(season);
                if (!series.episodesBySeason[season]) void loadSeason(season);
              }}
            />
          ))}
        </Rail>
      )}
      <View>
        {episodes.map((episode) => {
          const key = keyOfEpisode(episode);
          const isTicked = ticked.has(key);
          return (
            <EpisodeRow
              key={key}
              episode={episode}
              isTicked={isTicked}
              isBusy={onToggle.busyKeys.includes(key)}
              canToggle={
                isTicked ||
                (isEpisodeWatchable(episode, series.details) && !isBeforeItsHour(checklist, key))
              }
              onToggle={toggle}
              onOpenFeedback={openFeedback}
            />
          );
        })}
      </View>
    </>
  );
}

type RowProps = {
  episode: TmdbEpisode;
  isTicked: boolean;
  isBusy: boolean;
  canToggle: boolean;
  onToggle: (change: Toggle) => void;
  onOpenFeedback: (episode: TmdbEpisode) => void;
};

// A tick changes one row. Some anime have a thousand in one season.
const EpisodeRow = memo(function EpisodeRow(props: RowProps) {
  const { episode, isTicked, isBusy, canToggle, onToggle, onOpenFeedback } = props;
  const { t, language } = useTranslation();
  const styles = useStyles(getStyles);
  const episodeNumber = episode.episode_number;
  const name = `${episodeNumber}. ${localizedEpisodeName(episode.name, { episodeNumber, language })}`;
  return (
    <View style={layout.row}>
      <PressableScale
        accessibilityRole="button"
        hitSlop={0}
        scaleTo={1}
        onPress={() => onOpenFeedback(episode)}
        outerStyle={layout.fill}
        style={styles.name}
      >
        <Text numberOfLines={1}>{name}</Text>
      </PressableScale>
      {canToggle ? (
        <PressableScale
          accessibilityRole="checkbox"
          accessibilityLabel={name}
          accessibilityState={{ checked: isTicked, busy: isBusy }}
          hitSlop={0}
          onPress={() => onToggle({ episode, adding: !isTicked })}
          style={[styles.check, isBusy && styles.busy]}
        >
          <CheckMark round size={24} checked={isTicked} />
        </PressableScale>
      ) : (
        <View
          accessible
          role="img"
          aria-label={t('together.group.shared.episodes.notAired')}
          style={styles.check}
        >
          <Icon name="time-outline" size={22} color="gray" />
        </View>
      )}
    </View>
  );
});

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    checklist: {
      gap: spacing.md,
      paddingTop: spacing.md,
      borderTopWidth: 1,
      borderColor: colors.border,
    },
    error: { paddingHorizontal: 0, paddingBottom: 0 },
    name: { height: 44, justifyContent: 'center' },
    check: { width: 44, height: 44, alignItems: 'flex-end', justifyContent: 'center' },
    busy: { opacity: 0.5 },
  });
