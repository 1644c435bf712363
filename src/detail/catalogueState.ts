import { getCachedDetails, getMovieDetails, getTvShowDetails } from '@/catalog/tmdb';
import type { TmdbTitleDetails } from '@/catalog/tmdbRecords';
import type { Store } from '@/core/async/store';
import type { MediaType } from '@/core/backend/database';
import type { ShownSeason } from '@/tracking/displaySeasons';
import type { WatchDateChoice } from '@/tracking/watchLog/watchDates';

import { resolveDisplaySeasons } from './aniListSeasons';
import { renewLists } from './episodeLists';
import type { EpisodeLists, WatchDateQuestion } from './titlePage';

/** The state of both title pages apart from the library row. */
export type CatalogueState = {
  mediaType: MediaType;
  tmdbId: number;
  /** A film's release date from the route. */
  releaseDate: string | null;
  details: TmdbTitleDetails | null;
  seasons: ShownSeason[];
  isLoading: boolean;
  seasonEpisodes: EpisodeLists;
  expandedSeason: number | null;
  loadingSeason: number | null;
  watchDateQuestion:
    (WatchDateQuestion & { answer: (choice: WatchDateChoice | null) => void }) | null;
};

/** The state of either title page, as far as seasons, episodes and the date question go. */
export type CataloguePage = Store<CatalogueState>;

/** The initial state, with the cached details if there are any. */
export function openCatalogue(
  mediaType: MediaType,
  tmdbId: number,
  releaseDate?: string | null,
): CatalogueState {
  const details = getCachedDetails(mediaType, tmdbId);
  return {
    mediaType,
    tmdbId,
    releaseDate: releaseDate || null,
    details,
    seasons: mediaType === 'tv' ? regularSeasonsOf(details) : [],
    isLoading: details === null,
    seasonEpisodes: {},
    expandedSeason: null,
    loadingSeason: null,
    watchDateQuestion: null,
  };
}

function regularSeasonsOf(details: TmdbTitleDetails | null): ShownSeason[] {
  return (details?.seasons ?? []).filter((season) => season.season_number > 0);
}

/** Fresh details with the seasons to show; rejects when the request fails. */
async function fetchCatalogue(mediaType: MediaType, tmdbId: number) {
  if (mediaType === 'movie') return { details: await getMovieDetails(tmdbId), seasons: [] };
  const details = await getTvShowDetails(tmdbId);
  const tmdbSeasons = regularSeasonsOf(details);
  return {
    details,
    seasons: await resolveDisplaySeasons({ tmdbId, mediaType, details, tmdbSeasons }),
  };
}

/** Loads fresh details into the page. Throws, and the page keeps what it shows. */
export async function loadCatalogue(page: CataloguePage): Promise<void> {
  const { mediaType, tmdbId } = page.get();
  try {
    page.set(await fetchCatalogue(mediaType, tmdbId));
    void renewLists(page);
  } finally {
    page.set({ isLoading: false });
  }
}

/** A title can be tracked before its page has loaded, but its episodes and air dates come from TMDB. */
export async function ensureCatalogue(page: CataloguePage): Promise<void> {
  const { mediaType, tmdbId, details, seasons } = page.get();
  if (details && (mediaType === 'movie' || seasons.length)) return;
  const found = await fetchCatalogue(mediaType, tmdbId).catch(() => null);
  if (found)
    page.set({ details: found.details, ...(found.seasons.length && { seasons: found.seasons }) });
}
