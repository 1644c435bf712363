import type { LibraryStatus } from '@/core/database';
import { alertNotAired } from '@/detail/alerts';
import { ensureSeasonLoaded, fetchMissingLists } from '@/detail/episodeLists';
import {
  type KeyChange,
  keysUpTo,
  tickableKeys,
  toggledEpisode,
  toggledSeason,
  withSeason,
} from '@/detail/seasonTicks';
import { isOngoing } from '@/detail/titleRecord';
import type { ShownSeason } from '@/tracking/displaySeasons';
import type { EpisodeKey } from '@/tracking/episodeKeys';
import { getWatchableEpisodeKeys } from '@/tracking/progress/watchableEpisodes';
import { countEpisodes, isEndedShow, regularSeasons } from '@/tracking/showFacts';

import { addToLibrary, askWhen, persistExisting } from './exploreRow';
import { type ExplorePage, logStep, shownKeys } from './exploreState';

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
  const change = toggledEpisode(page, shownKeys(page.get()), { season, episode });
  if (change) void changeTicks(page, change);
}

/** The keys of a season's aired episodes. */
async function seasonKeys(page: ExplorePage, season: ShownSeason): Promise<EpisodeKey[]> {
  const episodes = await ensureSeasonLoaded(page, season.season_number);
  return tickableKeys(season, episodes, page.get().details);
}

/** Ticks a season's aired episodes, or clears the season when all of them are ticked. */
export async function toggleWholeSeason(page: ExplorePage, season: ShownSeason): Promise<void> {
  const ticked = await seasonKeys(page, season);
  if (ticked.length) await changeTicks(page, toggledSeason(season, ticked, shownKeys(page.get())));
}

export async function checkAllSeason(page: ExplorePage, season: ShownSeason): Promise<void> {
  const ticked = await seasonKeys(page, season);
  if (ticked.length) await changeTicks(page, withSeason(season, ticked));
}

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
  logStep(page, isOngoing(page.get().details) ? 'caught_up' : 'finished');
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
    alertNotAired();
    return false;
  }
  page.set({ expandedSeason: season });
  showSeasons();
  const isStored = await setTicks(page, keys, intentFor(page, keys));
  if (isStored) logStep(page, 'jump', { season, episode });
  return isStored;
}
