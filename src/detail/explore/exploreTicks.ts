import { translate } from '@/i18n/i18n';
import { showDialog } from '@/platform/dialog';
import type { ShownSeason } from '@/tracking/displaySeasons';
import { type EpisodeKey, episodeKey } from '@/tracking/episodeKeys';
import type { LibraryStatus } from '@/tracking/libraryRow';
import { countEpisodes, isEndedShow, regularSeasons } from '@/tracking/showFacts';
import { getWatchableEpisodeKeys, isEpisodeWatchable } from '@/tracking/watchableEpisodes';

import { ensureSeasonLoaded, fetchMissingLists, heldEpisode } from '../episodeLists';
import { keysUpTo, tickableKeys, withoutSeason, withSeason } from '../seasonTicks';
import { addToLibrary, askWhen, persistExisting } from './exploreRow';
import { type ExplorePage, type KeyChange, logStep, shownKeys } from './exploreState';
import { isOngoing } from '../tracking/titleFacts';

/** Shows changed ticks until the work is done; ticks that were not stored go with it. */
async function showing<Result>(
  page: ExplorePage,
  change: KeyChange,
  work: () => Promise<Result>,
): Promise<Result> {
  page.set({ changes: [...page.get().changes, change] });
  try {
    return await work();
  } finally {
    page.set({ changes: page.get().changes.filter((one) => one !== change) });
  }
}

/** Shows changed ticks and stores them; without a row they wait on the page for the title to be added. */
function changeTicks(page: ExplorePage, change: KeyChange): Promise<boolean> {
  const before = shownKeys(page.get());
  // The date sheet is about to cover the page: this was a second tap on the same control.
  if (page.get().watchDateQuestion) return Promise.resolve(false);
  return showing(page, change, async () => {
    if (page.get().isCheckingRow) await page.inTurn(async () => {});
    const { row, waiting } = page.get();
    if (row) return persistExisting(page, change, before);
    page.set({ waiting: change(waiting) });
    return true;
  });
}

/** Adds the title together with ticks, after asking when they were watched. */
async function addWithTicks(
  page: ExplorePage,
  watchedKeys: EpisodeKey[],
  intentStatus: LibraryStatus,
): Promise<boolean> {
  const dateOpts = await askWhen(page);
  if (!dateOpts) return false;
  const add = () => addToLibrary(page, { intentStatus, watchedKeys, dateOpts });
  return (await showing(page, () => watchedKeys, add)) !== null;
}

/** Ticks exactly these episodes; false when nothing was stored. */
function setTicks(page: ExplorePage, keys: EpisodeKey[], intent: LibraryStatus): Promise<boolean> {
  return page.get().row ? changeTicks(page, () => keys) : addWithTicks(page, keys, intent);
}

export function toggleEpisode(page: ExplorePage, season: number, episode: number): void {
  const state = page.get();
  const key = episodeKey(season, episode);
  if (shownKeys(state).includes(key)) {
    void changeTicks(page, (keys) => keys.filter((one) => one !== key));
    return;
  }
  const held = heldEpisode(state.seasonEpisodes, season, episode);
  if (held && !isEpisodeWatchable(held, state.details)) return;
  void changeTicks(page, (keys) => (keys.includes(key) ? keys : [...keys, key]));
}

async function tickSeason(page: ExplorePage, season: ShownSeason, clears: boolean): Promise<void> {
  const episodes = await ensureSeasonLoaded(page, season.season_number);
  const ticked = tickableKeys(season, episodes, page.get().details);
  if (!ticked.length) return;
  const shown = shownKeys(page.get());
  const isCleared = clears && ticked.every((key) => shown.includes(key));
  await changeTicks(page, (keys) =>
    isCleared ? withoutSeason(keys, season) : withSeason(keys, season, ticked),
  );
}

/** Ticks a season's aired episodes, or clears the season when all of them are ticked. */
export const toggleWholeSeason = (page: ExplorePage, season: ShownSeason) =>
  tickSeason(page, season, true);

export const checkAllSeason = (page: ExplorePage, season: ShownSeason) =>
  tickSeason(page, season, false);

/** The keys of all aired episodes. Those of an ended series follow from its counts alone. */
async function allKeys(page: ExplorePage): Promise<EpisodeKey[]> {
  const { seasons, details } = page.get();
  if (!isEndedShow(details)) await fetchMissingLists(page, seasons);
  return getWatchableEpisodeKeys(details, seasons, page.get().seasonEpisodes);
}

export async function markAllWatched(page: ExplorePage): Promise<void> {
  const keys = await allKeys(page);
  if (keys.length) await setTicks(page, keys, 'completed');
}

function intentFor(page: ExplorePage, keys: EpisodeKey[]): LibraryStatus {
  return keys.length < countEpisodes(page.get().seasons) ? 'watching' : 'completed';
}

/** "Caught Up" and a series' "Finished". */
export async function handleWatchedAll(page: ExplorePage): Promise<void> {
  const keys = await allKeys(page);
  if (!keys.length || !(await setTicks(page, keys, intentFor(page, keys)))) return;
  logStep(page, isOngoing(page.get()) ? 'caught_up' : 'finished');
}

/** Ticks everything up to an episode and nothing after it; false leaves the jump sheet open. */
export async function jumpToEpisode(
  page: ExplorePage,
  season: number,
  episode: number,
  showSeasons: () => void,
): Promise<boolean> {
  const lists = [];
  for (const one of regularSeasons(page.get().seasons)) {
    if (one.season_number > season) break;
    lists.push({ season: one, episodes: await ensureSeasonLoaded(page, one.season_number) });
  }
  const keys = keysUpTo({ season, episode }, lists, page.get().details);
  if (!keys?.length) {
    showDialog(
      translate('showDetail.alerts.notAiredTitle'),
      translate('showDetail.alerts.notAiredBody'),
    );
    return false;
  }
  page.set({ expandedSeason: season });
  showSeasons();
  const isStored = await setTicks(page, keys, intentFor(page, keys));
  if (isStored) logStep(page, 'jump', { season, episode });
  return isStored;
}
