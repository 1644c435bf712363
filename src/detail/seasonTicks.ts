import {
  type EpisodeKey,
  episodeKey,
  type EpisodePosition,
  parseEpisodeKey,
  placeOf,
} from '@/catalog/episodeKeys';
import type { TmdbEpisode, TmdbTitleDetails } from '@/catalog/tmdbRecords';
import type { LibraryStatus } from '@/core/backend/database';
import { translate } from '@/i18n/i18n';
import {
  episodeProgressKey,
  isKeyInDisplaySeason,
  type ShownSeason,
} from '@/tracking/displaySeasons';
import type { KeyChange } from '@/tracking/keyChange';
import type { LibraryRow } from '@/tracking/libraryRow';
import { getWatchableEpisodeKeys, isEpisodeWatchable } from '@/tracking/progress/watchableEpisodes';
import { regularSeasons } from '@/tracking/showFacts';
import { confirmAction } from '@/ui/sheet/confirmAction';

import { alertNotAired } from './alerts';
import { type RowPage, ticksOf, timedDetails } from './changeQueue';
import { fetchListsToTick, loadedEpisode, placeholderEpisodes, shownSeason } from './episodeLists';
import { seasonTitle } from './seasons/seasonFacts';
import type { EpisodeLists } from './titlePage';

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
  if (shown.includes(key)) return { add: [], remove: [key] };
  const state = page.get();
  const loaded = loadedEpisode(state.seasonEpisodes, season, episode);
  if (loaded && !allowUnaired && !isEpisodeWatchable(loaded, timedDetails(state))) return null;
  return { add: [key], remove: [] };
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
  if (!aired.every((key) => shown.includes(key))) return { add: aired, remove: [] };
  const isConfirmed = await confirmAction({
    title: translate('showDetail.alerts.clearSeasonTitle'),
    message: translate('showDetail.alerts.clearSeasonBody', {
      season: seasonTitle(translate, season),
    }),
    confirmLabel: translate('showDetail.alerts.clearSeasonConfirm'),
    destructive: true,
  });
  if (!isConfirmed) return null;
  return { add: [], remove: shown.filter((key) => isKeyInDisplaySeason(key, season)) };
}

/**
 * What a jump to an episode does: it ticks all that may be ticked up to there, and unticks what is shown
 * after it. The season's number is the one shown, the episode's is TMDB's. Null, after saying so, when that
 * episode has not aired.
 */
export async function changeUpTo(
  page: RowPage,
  target: EpisodePosition,
  shown: EpisodeKey[],
): Promise<KeyChange | null> {
  const seasons = regularSeasons(page.get().seasons);
  const passed = seasons.filter((season) => season.season_number <= target.season);
  const lists = await fetchListsToTick(page, passed);
  const episodesOf = (season: ShownSeason) =>
    lists[season.season_number] ?? placeholderEpisodes(season);

  const details = timedDetails(page.get());
  const chosen = episodesOf(shownSeason(page, target.season)).find(
    (one) => one.episode_number === target.episode,
  );
  if (!chosen || !isEpisodeWatchable(chosen, details)) {
    alertNotAired();
    return null;
  }
  const reached = placeOf({ ...target, season: chosen.season_number });
  const isLater = (key: EpisodeKey) => placeOf(parseEpisodeKey(key)) > reached;
  const keys = passed.flatMap((season) => tickableKeys(season, episodesOf(season), details));
  return { add: keys.filter((key) => !isLater(key)), remove: shown.filter(isLater) };
}
