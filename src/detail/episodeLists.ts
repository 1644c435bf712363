import { getSeasonEpisodes } from '@/catalog/tmdb';
import type { TmdbEpisode } from '@/catalog/tmdbRecords';
import { enrichEpisodesWithAirStamps } from '@/catalog/tvmaze';
import { errorMessage } from '@/core/errorMessage';
import { type LogTag, logWarning } from '@/core/log';
import {
  type DisplayEpisode,
  isKeyInDisplaySeason,
  isSplitSeason,
  mapEpisodesForDisplaySeason,
  type ShownSeason,
} from '@/tracking/displaySeasons';
import type { EpisodeKey } from '@/tracking/episodeKeys';
import { buildSyntheticSeasonEpisodes } from '@/tracking/progress/watchableEpisodes';

import type { CataloguePage } from './catalogueState';
import type { EpisodeLists } from './titlePage';

const ATTEMPTS = 3;
const FIRST_WAIT_MS = 350;

const tmdbNumber = (season: ShownSeason) => season.tmdb_season_number ?? season.season_number;

/** The season shown under a number, by which lists are held. */
export function shownSeason(page: CataloguePage, number: number): ShownSeason {
  const { seasons, details } = page.get();
  const isWanted = (season: ShownSeason) => season.season_number === number;
  return seasons.find(isWanted) ?? details?.seasons?.find(isWanted) ?? { season_number: number };
}

/** The episodes of a season as shown; rejects when TMDB does not answer. */
export async function fetchEpisodes(
  page: CataloguePage,
  season: ShownSeason,
): Promise<DisplayEpisode[]> {
  const episodes = await getSeasonEpisodes(page.get().tmdbId, tmdbNumber(season));
  return mapEpisodesForDisplaySeason(season, episodes);
}

/** Stands in for a season whose episodes cannot be had, one episode for each that TMDB counts. */
export function placeholderEpisodes(season: ShownSeason): DisplayEpisode[] {
  const first = isSplitSeason(season) ? (season.key_episode_start ?? 1) : 1;
  return buildSyntheticSeasonEpisodes(tmdbNumber(season), season.episode_count).map(
    (episode, index) => ({
      ...episode,
      episode_number: first + index,
      display_season_number: season.season_number,
      display_episode_number: index + 1,
    }),
  );
}

export function keepLists(page: CataloguePage, lists: EpisodeLists): void {
  page.set({ seasonEpisodes: { ...page.get().seasonEpisodes, ...lists } });
}

async function fetchStamped(page: CataloguePage, season: ShownSeason) {
  const episodes = await fetchEpisodes(page, season);
  // Stamping copies the episodes whole, their shown numbers included.
  return (await enrichEpisodesWithAirStamps(page.get().tmdbId, episodes)) as DisplayEpisode[];
}

async function fetchPatiently(page: CataloguePage, season: ShownSeason, tag: LogTag) {
  let failure: unknown;
  for (let attempt = 1; attempt <= ATTEMPTS; attempt += 1) {
    try {
      const episodes = await fetchStamped(page, season);
      if (episodes.length) return episodes;
    } catch (error) {
      failure = error;
    }
    if (attempt < ATTEMPTS) {
      await new Promise((resolve) => setTimeout(resolve, FIRST_WAIT_MS * attempt));
    }
  }
  const placeholders = placeholderEpisodes(season);
  if (!placeholders.length) {
    const reason = failure ? errorMessage(failure) : 'no episodes';
    logWarning(tag, page.get().tmdbId, season.season_number, reason);
  }
  return placeholders;
}

/**
 * The list of one season, loaded with precise air times unless it is held. Never rejects: a season that
 * TMDB does not list gets placeholders.
 */
export async function ensureSeasonLoaded(
  page: CataloguePage,
  number: number,
  tag: LogTag = '[ensureSeasonLoaded]',
): Promise<DisplayEpisode[]> {
  const held = page.get().seasonEpisodes[number];
  if (held?.length) return held;
  page.set({ loadingSeason: number });
  const episodes = await fetchPatiently(page, shownSeason(page, number), tag);
  if (episodes.length) keepLists(page, { [number]: episodes });
  if (page.get().loadingSeason === number) page.set({ loadingSeason: null });
  return episodes;
}

/** Opens a season's card, or closes it when it is the open one. */
export function toggleSeason(
  page: CataloguePage,
  number: number,
  load: (number: number) => Promise<unknown>,
): void {
  const isOpen = page.get().expandedSeason === number;
  page.set({ expandedSeason: isOpen ? null : number });
  if (!isOpen) void load(number);
}

/** Gets the lists that are not held, all at once, and resolves with all; a season that fails stays out. */
export async function fetchMissingLists(
  page: CataloguePage,
  seasons: ShownSeason[],
): Promise<EpisodeLists> {
  const missing = seasons.filter(
    (season) =>
      season.season_number > 0 && !page.get().seasonEpisodes[season.season_number]?.length,
  );
  const fetched = await Promise.all(
    missing.map(async (season) => {
      const episodes = await fetchEpisodes(page, season).catch(() => []);
      return [season.season_number, episodes] as const;
    }),
  );
  const found = fetched.filter(([, episodes]) => episodes.length > 0);
  if (found.length) keepLists(page, Object.fromEntries(found));
  return page.get().seasonEpisodes;
}

/** Gets the lists that hold the given episodes, for their names and dates. */
export function fetchListsOf(page: CataloguePage, keys: EpisodeKey[]): Promise<EpisodeLists> {
  const { seasons } = page.get();
  return fetchMissingLists(
    page,
    seasons.filter((season) => keys.some((key) => isKeyInDisplaySeason(key, season))),
  );
}

/** An episode of the held lists by TMDB's numbers. */
export function heldEpisode(
  lists: EpisodeLists,
  season: number,
  episode: number,
): DisplayEpisode | undefined {
  return Object.values(lists)
    .flat()
    .find((one) => one.season_number === season && one.episode_number === episode);
}

/** An episode by TMDB's numbers, asked for when no list holds it; null when it cannot be had. */
export async function findEpisode(
  page: CataloguePage,
  season: number,
  episode: number,
): Promise<TmdbEpisode | null> {
  const held = heldEpisode(page.get().seasonEpisodes, season, episode);
  if (held) return held;
  const episodes = await getSeasonEpisodes(page.get().tmdbId, season).catch(() => []);
  return episodes.find((one) => one.episode_number === episode) ?? null;
}
