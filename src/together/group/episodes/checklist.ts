import {
  countWatched,
  type EpisodeKey,
  episodeKey,
  parseEpisodeKey,
  placeOf,
} from '@/catalog/episodeKeys';
import type { TmdbTitleDetails, TmdbEpisode } from '@/catalog/tmdbRecords';
import { guardAccount } from '@/core/account/currentUser';
import { captureUser } from '@/core/account/userChange';
import { createQueue } from '@/core/async/queue';
import type { LibraryStatus } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import { logWarning } from '@/core/log';
import { translate } from '@/i18n/i18n';
import type { GroupItem } from '@/together/service/groupRecords';
import {
  type GroupTvLibraryState,
  prepareGroupTvLibrary,
  shareFinishedSeries,
} from '@/together/service/libraryBridge';
import { keysOrAssumed } from '@/tracking/countedProgress';
import { changeKeys, changeOfKey } from '@/tracking/keyChange';
import type { LibraryPatch, LibraryRow } from '@/tracking/libraryRow';
import { isPlaceStillToAir, type StoredSchedule } from '@/tracking/progress/airInstant';
import { statusAfterTvProgress } from '@/tracking/progress/statusRules';
import { getWatchableEpisodeKeys } from '@/tracking/progress/watchableEpisodes';
import { changeProgress, isRowGone } from '@/tracking/progressWrites';
import { countEpisodes, regularSeasons } from '@/tracking/showFacts';
import { finishedPass, passTicks, progressFromDetails } from '@/tracking/ticks/tickRules';
import { unloggedTicks } from '@/tracking/watchLog/watchLog';

/** What the catalogue has said about the series so far. */
export type Series = { details: TmdbTitleDetails; episodesBySeason: Record<number, TmdbEpisode[]> };

/** The list that the checklist shows. After `passFinished` the next tick opens a new pass. */
export type Ticks = {
  mode: 'watching' | 'rewatching' | 'passFinished';
  keys: EpisodeKey[];
  schedule: StoredSchedule;
};

export type Toggle = { episode: TmdbEpisode; adding: boolean };

export const keyOfEpisode = (episode: TmdbEpisode) =>
  episodeKey(episode.season_number, episode.episode_number);

export function episodeTotal({ details }: Series): number {
  return details.number_of_episodes || countEpisodes(regularSeasons(details.seasons));
}

/** Whether the library row knows that the episode is still to air, although its date may be today's. */
export function isBeforeItsHour({ schedule }: Pick<Ticks, 'schedule'>, key: EpisodeKey): boolean {
  const position = parseEpisodeKey(key);
  return isPlaceStillToAir(schedule, placeOf(position));
}

/** The episode that the groups show for these ticks: the latest one, without specials. */
export const reachedEpisode = (keys: EpisodeKey[]) =>
  parseEpisodeKey(keys.filter((key) => countWatched([key])).at(-1));

const changeOf = ({ episode, adding }: Toggle) => changeOfKey(keyOfEpisode(episode), adding);

export const withToggle = (keys: EpisodeKey[], toggle: Toggle): EpisodeKey[] =>
  changeKeys(keys, changeOf(toggle));

/** The keys and the library status after a toggle. */
export function afterToggle(ticks: Ticks, toggle: Toggle, series: Series) {
  const keys = withToggle(ticks.keys, toggle);
  const { details, episodesBySeason } = series;
  const watchable = getWatchableEpisodeKeys(
    details,
    regularSeasons(details.seasons),
    episodesBySeason,
  ).filter((key) => !isBeforeItsHour(ticks, key));
  const ticked = new Set(keys);
  const allWatched = watchable.length > 0 && watchable.every((key) => ticked.has(key));
  const total = episodeTotal(series) || countWatched(keys);
  const passStatus: LibraryStatus = allWatched && toggle.adding ? 'completed' : 'rewatching';
  const status =
    ticks.mode === 'watching'
      ? statusAfterTvProgress({
          nextCount: countWatched(keys),
          realTotal: total,
          airedTotal: countWatched(watchable) || null,
          hasNextEp: !allWatched,
        })
      : passStatus;
  return { keys, total, status };
}

function storedTicks(row: LibraryRow, { details }: Series): Ticks {
  const isRewatch = row.status === 'rewatching';
  return {
    mode: isRewatch ? 'rewatching' : 'watching',
    keys: isRewatch ? row.rewatch_episodes : keysOrAssumed(row, details.seasons),
    schedule: row,
  };
}

function applyToggle(row: LibraryRow, before: Ticks, toggle: Toggle, series: Series) {
  const now = new Date();
  const { keys, total, status } = afterToggle(before, toggle, series);
  const outcome = (patch: LibraryPatch, after: Partial<Ticks> = {}) => ({
    patch: { last_progress_at: now.toISOString(), ...patch },
    ticks: { ...before, keys, schedule: { ...row, ...patch }, ...after },
  });
  const loaded = Object.values(series.episodesBySeason).flat();
  if (before.mode === 'rewatching') {
    const ticks = passTicks(row, changeOf(toggle));
    if (status !== 'completed') return outcome(ticks);
    const end = finishedPass({ ...row, ...ticks }, series.details, now, loaded);
    return outcome({ ...ticks, ...end }, { mode: 'passFinished', keys: [] });
  }
  return outcome({
    ...progressFromDetails(row, keys, series.details, now, loaded),
    watched_episodes: keys,
    total_episodes: total,
    status,
  });
}

// Shared by all checklists, so that one shown again waits for the writes of the last.
const enqueueWrite = createQueue();

/** Resolves when the ticks made so far are stored: a read before that would show older ones. */
export const ticksStored = () => enqueueWrite(async () => {});

export type Checklist = Ticks & { rowId: string };

const toChecklist = ({ id, status, keys, schedule }: GroupTvLibraryState): Checklist => ({
  rowId: id,
  mode: status,
  keys,
  schedule,
});

/** What a row reads after a write elsewhere, as by a card. */
export const checklistOfRow = (row: LibraryRow, series: Series): Checklist => ({
  rowId: row.id,
  ...storedTicks(row, series),
});

async function prepare(...args: Parameters<typeof prepareGroupTvLibrary>) {
  const state = await prepareGroupTvLibrary(...args);
  if (!state) throw new Error(translate('together.group.errors.loadEpisodes'));
  return state;
}

/**
 * Makes sure that the viewer has a library row for the series, and reads its ticks. The group hears of a
 * series that was finished elsewhere meanwhile, as on a card.
 */
export function openChecklist(item: GroupItem, isWatchedInGroup: boolean): Promise<Checklist> {
  const checkAccount = guardAccount();
  return enqueueWrite(async () => {
    checkAccount();
    const watchingSince = item.watch_cycle_started_at;
    const state = await prepare(item, { isWatchedInGroup, watchingSince });
    const { finishedWith } = state;
    if (finishedWith && !isWatchedInGroup) {
      checkAccount();
      shareFinishedSeries(item, finishedWith).catch((error) =>
        logWarning('[together] finish was not shared:', error),
      );
    }
    return toChecklist(state);
  });
}

/** The shown ticks with those of other devices. Unlike `openChecklist`, this changes nothing in the library. */
export function refreshChecklist(shown: Checklist, series: Series): Promise<Checklist> {
  return enqueueWrite(async () => {
    const row = supabase.from('watchlist').select().eq('id', shown.rowId);
    const { data } = await row.maybeSingle().throwOnError();
    return data ? checklistOfRow(data, series) : shown;
  });
}

/**
 * Adds or drops one episode on the stored row, in tap order. `shown` is the checklist as it was tapped;
 * resolves to the one to show next.
 */
export function saveToggle(
  item: GroupItem,
  shown: Checklist,
  toggle: Toggle,
  series: Series,
): Promise<Checklist> {
  const isSameUser = captureUser();
  return enqueueWrite(async () => {
    if (!isSameUser()) return shown;
    const opensPass = shown.mode === 'passFinished';
    const current = opensPass ? toChecklist(await prepare(item)) : shown;
    try {
      return await storeToggle(current, toggle, series);
    } catch (error) {
      if (!isRowGone(error) || !isSameUser()) throw error;
      // Another device has removed the title. Like opening the checklist, this adds it again.
      const added = toChecklist(await prepare(item));
      return toggle.adding ? storeToggle(added, toggle, series) : added;
    }
  });
}

async function storeToggle(
  { rowId, ...shown }: Checklist,
  toggle: Toggle,
  series: Series,
): Promise<Checklist> {
  let ticks: Ticks = shown;
  await changeProgress(rowId, (row) => {
    ticks = storedTicks(row, series);
    // The pass was finished meanwhile; a tap meant for it must not change the history.
    if (shown.mode === 'rewatching' && ticks.mode !== 'rewatching') return null;
    if (toggle.adding && isBeforeItsHour(ticks, keyOfEpisode(toggle.episode))) return null;
    const applied = applyToggle(row, ticks, toggle, series);
    ticks = applied.ticks;
    return { ...applied.patch, ...unloggedTicks(changeOf(toggle)) };
  });
  return { rowId, ...ticks };
}
