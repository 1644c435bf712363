import type { EpisodeKey } from '@/catalog/episodeKeys';
import { getSeasonEpisodes } from '@/catalog/tmdb';
import type { TmdbEpisode } from '@/catalog/tmdbRecords';
import { enrichEpisodesWithAirStamps } from '@/catalog/tvmaze';
import { pause } from '@/core/async/pause';
import { type LogTag, logWarning } from '@/core/log';
import { daysUntil } from '@/core/values/calendarDay';
import {
  type DisplayEpisode,
  isKeyInDisplaySeason,
  isSplitSeason,
  mapEpisodesForDisplaySeason,
  type ShownSeason,
} from '@/tracking/displaySeasons';
import { buildSyntheticSeasonEpisodes } from '@/tracking/progress/watchableEpisodes';

import type { CataloguePage } from './catalogueState';
import type { EpisodeLists } from './titlePage';

const ATTEMPTS = 3;
const FIRST_WAIT_MS = 350;
/** Time zones can put an airing up to this many days from its date. */
const DUE_DAYS = 2;
/** How long a list waits for its precise air times before it shows without them. */
const STAMPS_WAIT_MS = 2000;

const tmdbNumber = (season: ShownSeason) => season.tmdb_season_number ?? season.season_number;

/** The season shown under a number, which is also the key of its list. */
export function shownSeason(page: CataloguePage, number: number): ShownSeason {
  const { seasons, details } = page.get();
  const isWanted = (season: ShownSeason) => season.season_number === number;
  return seasons.find(isWanted) ?? details?.seasons?.find(isWanted) ?? { season_number: number };
}

/** Whether the dates alone cannot tell which episodes have aired. */
const isDue = (episodes: TmdbEpisode[]) =>
  episodes.some(({ air_date }) => Math.abs(daysUntil(air_date) ?? Infinity) <= DUE_DAYS);

/** Adds precise air times where the date alone cannot tell whether an episode has aired. */
async function withDueAirStamps<Episode extends TmdbEpisode>(
  page: CataloguePage,
  episodes: Episode[],
) {
  return isDue(episodes) ? withAirStamps(page, episodes).catch(() => episodes) : episodes;
}

async function withAirStamps<Episode extends TmdbEpisode>(
  page: CataloguePage,
  episodes: Episode[],
) {
  // Stamping copies the episodes whole, their shown numbers included.
  return (await enrichEpisodesWithAirStamps(page.get().tmdbId, episodes)) as Episode[];
}

/** The episodes of a season as shown, at TMDB's dates; rejects when the request fails. */
async function readEpisodes(page: CataloguePage, season: ShownSeason): Promise<DisplayEpisode[]> {
  const episodes = await getSeasonEpisodes(page.get().tmdbId, tmdbNumber(season));
  return mapEpisodesForDisplaySeason(season, episodes);
}

/** The episodes of a season to tick; rejects when the request fails. */
export async function fetchEpisodes(
  page: CataloguePage,
  season: ShownSeason,
): Promise<DisplayEpisode[]> {
  return withDueAirStamps(page, await readEpisodes(page, season));
}

/** Stands in for a season whose list failed to load: one placeholder per counted episode. */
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

/** By the list that already shows: settles once its air times have followed, or failed to. */
const lateStamps = new WeakMap<DisplayEpisode[], Promise<void>>();

/** Adds precise air times to a season's list. When TVmaze is slow, the list shows first and they follow. */
async function withPromptAirStamps(
  page: CataloguePage,
  number: number,
  episodes: DisplayEpisode[],
) {
  const stamping = withAirStamps(page, episodes).catch(() => episodes);
  const shown = await Promise.race([stamping, pause(STAMPS_WAIT_MS).then(() => episodes)]);
  const follow = stamping.then((stamped) => {
    if (page.get().seasonEpisodes[number] === episodes) keepLists(page, { [number]: stamped });
  });
  if (isDue(episodes)) lateStamps.set(episodes, follow);
  return shown;
}

async function fetchWithRetries(page: CataloguePage, season: ShownSeason, tag: LogTag) {
  let failure: unknown;
  for (let attempt = 1; attempt <= ATTEMPTS; attempt += 1) {
    try {
      const episodes = await readEpisodes(page, season);
      if (episodes.length) return await withPromptAirStamps(page, season.season_number, episodes);
    } catch (error) {
      failure = error;
    }
    if (attempt < ATTEMPTS) {
      await pause(FIRST_WAIT_MS * attempt);
    }
  }
  const placeholders = placeholderEpisodes(season);
  if (!placeholders.length) {
    logWarning(tag, page.get().tmdbId, season.season_number, failure || 'no episodes');
  }
  return placeholders;
}

/**
 * The list of one season, loaded with precise air times on first use. Never rejects: a season that
 * TMDB does not list gets placeholders.
 */
export async function ensureSeasonLoaded(
  page: CataloguePage,
  number: number,
  tag: LogTag = '[ensureSeasonLoaded]',
): Promise<DisplayEpisode[]> {
  const loaded = page.get().seasonEpisodes[number];
  if (loaded?.length) return loaded;
  page.set({ loadingSeason: number });
  const episodes = await fetchWithRetries(page, shownSeason(page, number), tag);
  keepLists(page, { [number]: episodes });
  if (page.get().loadingSeason === number) page.set({ loadingSeason: null });
  return episodes;
}

/**
 * Once the catalogue was read again, the lists may lack new episodes, or hold a season that is now shown in
 * parts. The open one is replaced, and the others load when they are needed.
 */
export async function renewLists(page: CataloguePage): Promise<void> {
  const { expandedSeason: open, seasonEpisodes } = page.get();
  const shown = open !== null && seasonEpisodes[open];
  page.set({ seasonEpisodes: shown ? { [open]: shown } : {} });
  if (!shown) return;
  const episodes = await readEpisodes(page, shownSeason(page, open))
    .then((read) => withAirStamps(page, read))
    .catch(() => []);
  if (episodes.length) keepLists(page, { [open]: episodes });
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

/** Loads the missing lists in parallel and returns all lists; a season that fails stays out. */
async function fetchMissingLists(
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

/** The lists by which whole seasons are ticked: a coming episode may look aired until its air time is known. */
export async function fetchListsToTick(
  page: CataloguePage,
  seasons: ShownSeason[],
): Promise<EpisodeLists> {
  const lists = await fetchMissingLists(page, seasons);
  await Promise.all(seasons.map((season) => lateStamps.get(lists[season.season_number] ?? [])));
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

/** An episode of the loaded lists by TMDB's numbers. */
export function loadedEpisode(
  lists: EpisodeLists,
  season: number,
  episode: number,
): DisplayEpisode | undefined {
  return Object.values(lists)
    .flat()
    .find((one) => one.season_number === season && one.episode_number === episode);
}

/** An episode by TMDB's numbers, fetched if no loaded list has it; null when that fails. */
export async function findEpisode(
  page: CataloguePage,
  season: number,
  episode: number,
): Promise<TmdbEpisode | null> {
  const loaded = loadedEpisode(page.get().seasonEpisodes, season, episode);
  if (loaded) return loaded;
  const episodes = await getSeasonEpisodes(page.get().tmdbId, season).catch(() => []);
  const found = episodes.filter((one) => one.episode_number === episode);
  return (await withDueAirStamps(page, found))[0] ?? null;
}
