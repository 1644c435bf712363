import type { TmdbEpisode, TmdbTitleDetails } from '@/catalog/tmdbRecords';
import type { LibraryStatus } from '@/core/backend/database';
import { translate } from '@/i18n/i18n';
import {
  episodeProgressKey,
  isKeyInDisplaySeason,
  type ShownSeason,
} from '@/tracking/displaySeasons';
import { type EpisodeKey, episodeKey } from '@/tracking/episodeKeys';
import type { LibraryRow } from '@/tracking/libraryRow';
import { getWatchableEpisodeKeys, isEpisodeWatchable } from '@/tracking/progress/watchableEpisodes';
import { type EpisodePosition } from '@/tracking/showFacts';
import { confirmAction } from '@/ui/sheet/confirmAction';

import { type RowPage, ticksOf, timedDetails } from './changeQueue';
import { loadedEpisode } from './episodeLists';
import { seasonTitle } from './seasons/seasonFacts';
import type { EpisodeLists } from './titlePage';

/** What a tap does to a list of ticks, applied to the shown list and later to the stored one. */
export type KeyChange = (keys: EpisodeKey[]) => EpisodeKey[];

/** The ticks that a write starts from. */
export function storedKeys(page: RowPage, row: LibraryRow | null): EpisodeKey[] {
  return row ? ticksOf(page.get(), row) : [];
}

/** The status by the counts alone. */
export function statusByCount(
  mediaType: string,
  count: number,
  total: number,
  before: string | null,
): LibraryStatus {
  if (mediaType === 'movie') return count > 0 ? 'completed' : 'planned';
  if (total > 0 && count >= total) return 'completed';
  return count > 0 || before === 'watching' || before === 'completed' ? 'watching' : 'planned';
}

/**
 * Ticks or unticks one episode, in TMDB's numbering, given the ticks shown. Null for an episode that has
 * not aired, unless all may be ticked.
 */
export function toggledEpisode(
  page: RowPage,
  shown: EpisodeKey[],
  { season, episode }: EpisodePosition,
  allowUnaired = false,
): KeyChange | null {
  const key = episodeKey(season, episode);
  if (shown.includes(key)) return (keys) => keys.filter((one) => one !== key);
  const state = page.get();
  const loaded = loadedEpisode(state.seasonEpisodes, season, episode);
  if (loaded && !allowUnaired && !isEpisodeWatchable(loaded, timedDetails(state))) return null;
  return (keys) => (keys.includes(key) ? keys : [...keys, key]);
}

/** The keys of a season's episodes that may be ticked: those that have aired, or all. */
export function tickableKeys(
  season: ShownSeason,
  episodes: TmdbEpisode[],
  details: TmdbTitleDetails | null,
  allowUnaired = false,
): EpisodeKey[] {
  const keySeason = season.key_season ?? season.season_number;
  return episodes
    .filter((episode) => allowUnaired || isEpisodeWatchable(episode, details))
    .flatMap((episode) => episodeProgressKey(episode, keySeason) ?? []);
}

/** Replaces a season's ticks with these. */
export function withSeason(season: ShownSeason, ticked: EpisodeKey[]): KeyChange {
  return (keys) => [...keys.filter((key) => !isKeyInDisplaySeason(key, season)), ...ticked];
}

type SeasonsShown = {
  details: TmdbTitleDetails | null;
  seasonEpisodes: EpisodeLists;
  watchedEpisodes: EpisodeKey[] | null | undefined;
};

/** Whether all of a season's aired episodes are ticked, even if more are to come. */
export function isSeasonCaughtUp(season: ShownSeason, shown: SeasonsShown, now: Date): boolean {
  const aired = getWatchableEpisodeKeys(shown.details, [season], shown.seasonEpisodes, now);
  const ticked = new Set(shown.watchedEpisodes);
  return aired.length > 0 && aired.every((key) => ticked.has(key));
}

/**
 * What a tap on a season's ring does: ticks its aired episodes, or, when all are ticked, clears it after
 * asking. Null when there is nothing to do.
 */
export async function toggledSeason(
  page: RowPage,
  season: ShownSeason,
  aired: EpisodeKey[],
  shown: EpisodeKey[],
): Promise<KeyChange | null> {
  // With the date sheet open this is a second tap, on ticks that are not even stored yet.
  if (!aired.length || page.get().watchDateQuestion) return null;
  if (!aired.every((key) => shown.includes(key))) return withSeason(season, aired);
  const isConfirmed = await confirmAction({
    title: translate('showDetail.alerts.clearSeasonTitle'),
    message: translate('showDetail.alerts.clearSeasonBody', {
      season: seasonTitle(translate, season),
    }),
    confirmLabel: translate('showDetail.alerts.clearSeasonConfirm'),
    destructive: true,
  });
  return isConfirmed ? withSeason(season, []) : null;
}

/**
 * The keys of everything that may be ticked up to an episode, given the lists of the seasons up to it.
 * Null when that episode is not there or has not aired.
 */
export function keysUpTo(
  { season: target, episode: last }: EpisodePosition,
  lists: { season: ShownSeason; episodes: TmdbEpisode[] }[],
  details: TmdbTitleDetails | null,
): EpisodeKey[] | null {
  const chosen = lists
    .find(({ season }) => season.season_number === target)
    ?.episodes.find((episode) => episode.episode_number === last);
  if (!chosen || !isEpisodeWatchable(chosen, details)) return null;
  return lists.flatMap(({ season, episodes }) => {
    const end = episodes.findIndex((episode) => episode.episode_number > last);
    const isCut = season.season_number === target && end >= 0;
    return tickableKeys(season, isCut ? episodes.slice(0, end) : episodes, details);
  });
}
