import { countWatched, type EpisodeKey } from '@/catalog/episodeKeys';
import type { LibraryStatus } from '@/core/backend/database';
import { timedDetails } from '@/detail/changeQueue';
import { ensureSeasonLoaded, fetchListsToTick } from '@/detail/episodeLists';
import { changeUpTo, tickableKeys, toggledEpisode, toggledSeason } from '@/detail/seasonTicks';
import { isOngoing } from '@/detail/titleRecord';
import type { ShownSeason } from '@/tracking/displaySeasons';
import { changeKeys, type KeyChange } from '@/tracking/keyChange';
import { getWatchableEpisodeKeys } from '@/tracking/progress/watchableEpisodes';
import { countEpisodes, isEndedShow } from '@/tracking/showFacts';

import { addToLibrary, askWhen, changeTicks } from './exploreRow';
import { type ExplorePage, logStep, shownKeys } from './exploreState';

/** Stores a change of ticks, adding the title if need be; false when nothing was stored. */
async function storeTicks(
  page: ExplorePage,
  change: KeyChange,
  intentStatus?: LibraryStatus,
): Promise<boolean> {
  if (page.get().row.id) return changeTicks(page, change);
  const dateOpts = await askWhen(page);
  if (!dateOpts) return false;
  const watchedKeys = changeKeys(shownKeys(page.get()), change);
  const isPart = countWatched(watchedKeys) < countEpisodes(page.get().seasons);
  const intent = intentStatus ?? (isPart ? 'watching' : 'completed');
  return addToLibrary(page, { intentStatus: intent, watchedKeys, dateOpts });
}

export function toggleEpisode(page: ExplorePage, season: number, episode: number): void {
  const change = toggledEpisode(page, shownKeys(page.get()), { season, episode });
  if (change) void changeTicks(page, change);
}

/** The keys of a season's aired episodes. */
async function seasonKeys(page: ExplorePage, season: ShownSeason): Promise<EpisodeKey[]> {
  const episodes = await ensureSeasonLoaded(page, season.season_number);
  return tickableKeys(season, episodes, timedDetails(page.get()));
}

/** Ticks a season's aired episodes, or, when all are ticked, clears the season after asking. */
export async function toggleWholeSeason(page: ExplorePage, season: ShownSeason): Promise<void> {
  const aired = await seasonKeys(page, season);
  const change = await toggledSeason(page, season, aired, shownKeys(page.get()));
  if (change) await changeTicks(page, change);
}

export async function checkAllSeason(page: ExplorePage, season: ShownSeason): Promise<void> {
  const ticked = await seasonKeys(page, season);
  if (ticked.length) await changeTicks(page, { add: ticked, remove: [] });
}

/** The keys of all aired episodes. Those of an ended series follow from its counts alone. */
async function allKeys(page: ExplorePage): Promise<EpisodeKey[]> {
  const { seasons, details } = page.get();
  if (!isEndedShow(details)) await fetchListsToTick(page, seasons);
  return getWatchableEpisodeKeys(timedDetails(page.get()), seasons, page.get().seasonEpisodes);
}

export async function markAllWatched(page: ExplorePage): Promise<void> {
  const keys = await allKeys(page);
  if (keys.length) await storeTicks(page, { add: keys, remove: [] }, 'completed');
}

/** "Caught Up" and a series' "Finished". */
export async function handleWatchedAll(page: ExplorePage): Promise<void> {
  const keys = await allKeys(page);
  if (!keys.length || !(await storeTicks(page, { add: keys, remove: [] }))) return;
  logStep(page, isOngoing(page.get().details) ? 'caught_up' : 'finished');
}

/** Ticks everything up to an episode and unticks what follows. False leaves the jump sheet open. */
export async function jumpToEpisode(
  page: ExplorePage,
  season: number,
  episode: number,
  showSeasons: () => void,
): Promise<boolean> {
  const change = await changeUpTo(page, { season, episode }, shownKeys(page.get()));
  if (!change) return false;
  page.set({ expandedSeason: season });
  showSeasons();
  const isStored = await storeTicks(page, change);
  if (isStored) logStep(page, 'jump', { meta: { season, episode } });
  return isStored;
}
