import type { EpisodeKey } from '@/catalog/episodeKeys';
import type { LibraryStatus } from '@/core/backend/database';
import { alertFailure, type FailureAlert } from '@/detail/alerts';
import { ensureCatalogue } from '@/detail/catalogueState';
import { type ShownRow, shownRow, submitChange, timedDetails } from '@/detail/changeQueue';
import {
  ensureSeasonLoaded,
  fetchEpisodes,
  fetchListsToTick,
  keepLists,
  shownSeason,
} from '@/detail/episodeLists';
import { progressPatch } from '@/detail/progressPatch';
import { writeRow } from '@/detail/rowWrites';
import {
  changeUpTo,
  storedKeys,
  tickableKeys,
  toggledEpisode,
  toggledSeason,
} from '@/detail/seasonTicks';
import { displayTitle, isOngoing } from '@/detail/titleRecord';
import { askWatchDate } from '@/detail/watchDateQuestion';
import { watchColumns } from '@/detail/watchRecords';
import { translate } from '@/i18n/i18n';
import { showDialog } from '@/platform/dialog';
import type { DisplayEpisode, ShownSeason } from '@/tracking/displaySeasons';
import { changeKeys, effectOn, type KeyChange, without } from '@/tracking/keyChange';
import { MAX_REWATCHES } from '@/tracking/libraryRow';
import { getWatchableEpisodeKeys } from '@/tracking/progress/watchableEpisodes';
import { finishedPass, passTicks } from '@/tracking/ticks/tickRules';
import type { WatchDateChoice } from '@/tracking/watchLog/watchDates';

import { isFullyAired, logStep, newRowColumns, type TitlePageStore } from './titleState';

// A tap becomes a `KeyChange`. `persist` or `persistRewatch` shows it at once and queues its write, which
// applies the same change to the keys stored by then.

/**
 * A change whose episodes may still be loading. Its `add` is a getter, so the ticks show as soon as
 * they are known. The date is asked at once: later the member may have left the page.
 */
type TickChange = KeyChange & {
  /** Loads the episodes; the write waits for it. Resolves with the alert if it failed, and never rejects. */
  load?: () => Promise<FailureAlert | null>;
  /** Shows at once. */
  status?: LibraryStatus;
};

const isRewatching = (page: TitlePageStore) => shownRow(page).status === 'rewatching';

/** The ticks that taps work on: those of the running rewatch pass, if there is one. */
function activeKeys(page: TitlePageStore): EpisodeKey[] {
  const row = shownRow(page);
  return isRewatching(page) ? row.rewatchKeys : row.watchedKeys;
}

/** Ticks or unticks; resolves with false when nothing was stored. */
async function changeTicks(page: TitlePageStore, change: TickChange): Promise<boolean> {
  // The date sheet is about to cover the page: this was a second tap on the same control.
  if (page.get().watchDateQuestion) return false;
  return isRewatching(page) ? persistRewatch(page, change) : persist(page, change);
}

/** Waits for the episodes to tick. False, after saying so, when they are missing or none has aired. */
async function ensureLoaded(page: TitlePageStore, change: TickChange): Promise<boolean> {
  if (!change.load) return true;
  const failure = await change.load();
  if (!failure && change.add.length) return true;
  if (!page.isSameUser()) return false;
  if (failure) alertFailure(failure);
  else showDialog(translate('showDetail.alerts.notAiredTitle'));
  return false;
}

/** Changes the watched episodes, after asking when new ones were watched. False: nothing was stored. */
export function persist(page: TitlePageStore, change: TickChange): Promise<boolean> {
  const { add } = effectOn(shownRow(page).watchedKeys, change);
  const mayAdd = add.length > 0 || (change.load && !page.get().details);
  let choice: WatchDateChoice = {};
  return submitChange(page, {
    isTick: true,
    failure: 'save',
    apply: (row) => ({
      ...row,
      status: change.status ?? row.status,
      watchedKeys: changeKeys(row.watchedKeys, change),
    }),
    async confirm() {
      if (!mayAdd) return true;
      // By the time the member has answered, the episodes are likely to be there.
      void change.load?.();
      const answer = await askWatchDate(page, displayTitle(page.get()) ?? 'this');
      if (answer) choice = answer;
      return answer !== null;
    },
    write: async () => (await ensureLoaded(page, change)) && writeTicks(page, change, choice),
  });
}

async function writeTicks(
  page: TitlePageStore,
  change: KeyChange,
  choice: WatchDateChoice,
): Promise<boolean> {
  const row = await writeRow(page, async (stored) => {
    // Another device has started a rewatch pass, whose ticks go into a list of their own.
    if (stored?.status === 'rewatching') {
      alertFailure('save');
      return null;
    }
    const before = storedKeys(page, stored);
    const keys = changeKeys(before, change);
    const effect = effectOn(before, change);
    const watches = await watchColumns(page, stored, effect, choice);
    const patch = { ...(await progressPatch(page, stored, keys)), ...watches };
    return stored ? patch : { ...newRowColumns(page.get()), ...patch };
  });
  return row !== null;
}

/** What shows once a rewatch pass is closed and counted. */
export function closedPass({ rewatchPasses }: ShownRow) {
  return {
    status: 'completed',
    rewatchKeys: [],
    rewatchPasses: Math.min(MAX_REWATCHES, rewatchPasses + 1),
  } satisfies Partial<ShownRow>;
}

/** What has aired. Of a season without a loaded list it is judged by the details alone. */
function watchableKeys(page: TitlePageStore, seasons = page.get().seasons): EpisodeKey[] {
  const state = page.get();
  return getWatchableEpisodeKeys(timedDetails(state), seasons, state.seasonEpisodes);
}

/** Changes the ticks of the running rewatch pass, and closes it once they cover all that has aired. */
function persistRewatch(page: TitlePageStore, change: TickChange): Promise<boolean> {
  return submitChange(page, {
    isTick: true,
    failure: 'save',
    apply: (row) => ({ ...row, rewatchKeys: changeKeys(row.rewatchKeys, change) }),
    write: async () => (await ensureLoaded(page, change)) && writeRewatchTicks(page, change),
  });
}

async function writeRewatchTicks(page: TitlePageStore, change: KeyChange): Promise<boolean> {
  let closes = false;
  try {
    const row = await writeRow(page, async (stored) => {
      // The pass is closed already: a late tick must not open it again.
      if (stored?.status !== 'rewatching') return null;
      const ticks = passTicks(stored, change);
      const effect = effectOn(stored.rewatch_episodes, change);
      const watches = await watchColumns(page, stored, effect, { isRewatch: true });
      const watchable = watchableKeys(page);
      closes = watchable.length > 0 && without(watchable, ticks.rewatch_episodes).length === 0;
      const patch = { ...ticks, ...watches };
      if (!closes) return patch;
      const loaded = Object.values(page.get().seasonEpisodes).flat();
      const end = finishedPass({ ...stored, ...ticks }, page.get().details, new Date(), loaded);
      return { ...patch, ...end };
    });
    if (!row) alertFailure('save');
    return row !== null;
  } catch (error) {
    if (!closes || !page.isSameUser()) throw error;
    alertFailure('finishRewatch');
    return false;
  }
}

/** Loads a season's list for its card. A season without episodes needs no request. */
export async function loadSeasonEpisodes(page: TitlePageStore, number: number): Promise<void> {
  await ensureCatalogue(page);
  if ((shownSeason(page, number).episode_count ?? 0) > 0) {
    await ensureSeasonLoaded(page, number, '[loadSeasonEpisodes]');
  } else {
    keepLists(page, { [number]: [] });
  }
}

/** Ticks or unticks one episode, in TMDB's numbering. */
export function toggleEpisode(page: TitlePageStore, season: number, episode: number): void {
  const position = { season, episode };
  const change = toggledEpisode(page, activeKeys(page), position, isFullyAired(page.get()));
  if (change) void changeTicks(page, change);
}

/** Fetches a season that is to be ticked as a whole; alerts and returns nothing when that fails. */
async function fetchForTicks(page: TitlePageStore, season: ShownSeason): Promise<DisplayEpisode[]> {
  const episodes = await fetchEpisodes(page, season).catch(() => []);
  if (!episodes.length) alertFailure('loadSeasonEpisodes');
  return episodes;
}

/** Ticks episodes of a season whose list may still be loading. */
function tickSeason(page: TitlePageStore, season: ShownSeason, keys: () => EpisodeKey[]): void {
  void changeTicks(page, {
    get add() {
      return keys();
    },
    remove: [],
    async load() {
      const lists = await fetchListsToTick(page, [season]);
      return lists[season.season_number]?.length ? null : 'loadSeasonEpisodes';
    },
  });
}

/** Ticks a season's aired episodes. When all are ticked it clears the season, after asking. */
export async function toggleWholeSeason(page: TitlePageStore, season: ShownSeason): Promise<void> {
  const number = season.season_number;
  const airedKeys = () => watchableKeys(page, [season]);
  if (without(airedKeys(), activeKeys(page)).length) return tickSeason(page, season, airedKeys);
  const wasRewatching = isRewatching(page);
  let episodes = page.get().seasonEpisodes[number] ?? [];
  if (!episodes.length) {
    await loadSeasonEpisodes(page, number);
    // The loader falls back on placeholders, which must not be ticked unseen.
    episodes = await fetchForTicks(page, season);
  }
  const aired = tickableKeys(season, episodes, timedDetails(page.get()));
  const change = await toggledSeason(page, season, aired, activeKeys(page));
  // If the pass has closed meanwhile, the change would hit the first watch instead.
  if (change && isRewatching(page) === wasRewatching) void changeTicks(page, change);
}

/** Ticks all of a season's episodes that may be ticked. */
export async function checkAllSeason(page: TitlePageStore, season: ShownSeason): Promise<void> {
  tickSeason(page, season, () => {
    const state = page.get();
    const episodes = state.seasonEpisodes[season.season_number] ?? [];
    return tickableKeys(season, episodes, timedDetails(state), isFullyAired(state));
  });
}

/** Ticks every episode that has aired. */
export async function markAllWatched(page: TitlePageStore): Promise<void> {
  const isStored = await changeTicks(page, {
    get add() {
      return watchableKeys(page);
    },
    remove: [],
    status: 'completed',
    async load() {
      await ensureCatalogue(page);
      await fetchListsToTick(page, page.get().seasons);
      return page.get().details ? null : 'update';
    },
  });
  if (!isStored) return;
  logStep(page, isOngoing(page.get().details) ? 'caught_up' : 'finished');
}

/** Ticks everything up to an episode and unticks what follows. False leaves the jump sheet open. */
export async function jumpToEpisode(
  page: TitlePageStore,
  season: number,
  episode: number,
  showSeasons: () => void,
): Promise<boolean> {
  const change = await changeUpTo(page, { season, episode }, activeKeys(page));
  if (!change) return false;
  page.set({ expandedSeason: season });
  showSeasons();
  if (await changeTicks(page, change)) logStep(page, 'jump', { meta: { season, episode } });
  return true;
}
