import { alertFailure, alertNotAired } from '@/detail/alerts';
import {
  ensureSeasonLoaded,
  fetchEpisodes,
  fetchMissingLists,
  keepLists,
  shownSeason,
} from '@/detail/episodeLists';
import {
  type KeyChange,
  keysUpTo,
  tickableKeys,
  toggledEpisode,
  toggledSeason,
  withSeason,
} from '@/detail/seasonTicks';
import { isOngoing } from '@/detail/titleRecord';
import { tellGroups } from '@/detail/watchRecords';
import type { DisplayEpisode, ShownSeason } from '@/tracking/displaySeasons';
import type { EpisodeKey } from '@/tracking/episodeKeys';
import { getWatchableEpisodeKeys } from '@/tracking/progress/watchableEpisodes';

import { listsUpTo } from './jumpLists';
import { logStep } from './logStep';
import { persist } from './persist';
import { persistRewatch } from './rewatchPass';
import { shownRow } from './rowWrites';
import { isFullyAired } from './titleFacts';
import type { TitlePageStore } from './titleState';

/** The ticks that taps work on: those of the running rewatch pass, if there is one. */
function activeKeys(page: TitlePageStore): EpisodeKey[] {
  const row = shownRow(page);
  return row.status === 'rewatching' ? row.rewatchKeys : row.watchedKeys;
}

/** Ticks or unticks; resolves with false when nothing was stored. */
async function changeTicks(page: TitlePageStore, change: KeyChange): Promise<boolean> {
  // The date sheet is about to cover the page: this was a second tap on the same control.
  if (page.get().watchDateQuestion) return false;
  const isRewatch = shownRow(page).status === 'rewatching';
  return isRewatch ? persistRewatch(page, change) : persist(page, change);
}

/** Loads a season's list for its card. A season without episodes needs no request. */
export async function loadSeasonEpisodes(page: TitlePageStore, number: number): Promise<void> {
  if ((shownSeason(page, number).episode_count ?? 0) > 0) {
    await ensureSeasonLoaded(page, number, '[loadSeasonEpisodes]');
  } else {
    keepLists(page, { [number]: [] });
  }
}

/** Ticks or unticks one episode, in TMDB's numbering. */
export function toggleEpisode(page: TitlePageStore, season: number, episode: number): void {
  const place = { season, episode };
  const change = toggledEpisode(page, activeKeys(page), place, isFullyAired(page.get()));
  if (change) void changeTicks(page, change);
}

/** Asks TMDB for a season that is to be ticked as a whole; null, which is said, when it cannot be had. */
async function fetchForTicks(
  page: TitlePageStore,
  season: ShownSeason,
): Promise<DisplayEpisode[] | null> {
  const episodes = await fetchEpisodes(page, season).catch(() => []);
  if (episodes.length) return episodes;
  alertFailure('loadSeasonEpisodes');
  return null;
}

/** Ticks all of a season's episodes that have aired, or clears the season when all are ticked. */
export async function toggleWholeSeason(page: TitlePageStore, season: ShownSeason): Promise<void> {
  const number = season.season_number;
  let episodes: DisplayEpisode[] | null = page.get().seasonEpisodes[number] ?? [];
  if (!episodes.length) {
    await loadSeasonEpisodes(page, number);
    const fetched = await fetchForTicks(page, season);
    // The list held by now has the precise air times.
    episodes = fetched && (page.get().seasonEpisodes[number] ?? fetched);
  }
  const ticked = episodes && tickableKeys(season, episodes, page.get().details);
  if (ticked?.length) void changeTicks(page, toggledSeason(season, ticked, activeKeys(page)));
}

/** Ticks all of a season's episodes that may be ticked. */
export async function checkAllSeason(page: TitlePageStore, season: ShownSeason): Promise<void> {
  const number = season.season_number;
  let episodes: DisplayEpisode[] | null = page.get().seasonEpisodes[number] ?? [];
  if (!episodes.length) {
    page.set({ loadingSeason: number });
    episodes = await fetchForTicks(page, season);
    page.set({ loadingSeason: null });
    if (episodes) keepLists(page, { [number]: episodes });
  }
  const state = page.get();
  const ticked = episodes && tickableKeys(season, episodes, state.details, isFullyAired(state));
  if (ticked?.length) void changeTicks(page, withSeason(season, ticked));
}

/** Ticks every episode that has aired. */
export async function markAllWatched(page: TitlePageStore): Promise<void> {
  const lists = await fetchMissingLists(page, page.get().seasons);
  const state = page.get();
  const all = getWatchableEpisodeKeys(state.details, state.seasons, lists);
  // Without seasons nothing is known: an empty list would wipe out the whole history.
  if (!all.length) return;
  const isRewatch = shownRow(page).status === 'rewatching';
  if (!(await changeTicks(page, () => all))) return;
  logStep(page, isOngoing(state.details) ? 'caught_up' : 'finished');
  if (!isRewatch) void page.inBackground(() => tellGroups(state, true));
}

/**
 * Ticks everything up to an episode and nothing after it. The season's number is the one shown, the
 * episode's is TMDB's. False leaves the jump sheet open.
 */
export async function jumpToEpisode(
  page: TitlePageStore,
  season: number,
  episode: number,
  showSeasons: () => void,
): Promise<boolean> {
  const lists = await listsUpTo(page, season).catch(() => null);
  if (!lists) {
    alertFailure('loadSeasonEpisodes');
    return false;
  }
  const keys = keysUpTo({ season, episode }, lists, page.get().details);
  if (!keys?.length) {
    alertNotAired();
    return false;
  }
  page.set({ expandedSeason: season });
  showSeasons();
  if (await changeTicks(page, () => keys)) logStep(page, 'jump', { season, episode });
  return true;
}
