import { withTimeout } from '@/core/async/timeout';
import { settings } from '@/core/settings';

import { epKey, parseRating } from './ratingRules';

const MAX_PAGES = 40;
const PAGE_TIMEOUT_MS = 12_000;

const QUERY = `query SeriesEpisodes($id: ID!, $after: ID) {
  title(id: $id) { ... on Title { episodes { episodes(first: 50, after: $after) {
    pageInfo { endCursor hasNextPage }
    edges { node {
      id
      titleText { text }
      ratingsSummary { aggregateRating voteCount }
      series { displayableEpisodeNumber { displayableSeason { season } episodeNumber { episodeNumber } } }
    } }
  } } } }
}`;

/** In IMDb's numbering. */
export type ImdbEpisodeScore = {
  seasonNumber: number;
  episodeNumber: number;
  title: string | null;
  rating: number | null;
  imdbId: string | null;
  votes: number | null;
};

type EpisodeNode = {
  id?: unknown;
  titleText?: { text?: string | null } | null;
  ratingsSummary?: { aggregateRating?: unknown; voteCount?: unknown } | null;
  series?: {
    displayableEpisodeNumber?: {
      displayableSeason?: { season?: unknown } | null;
      episodeNumber?: { episodeNumber?: unknown } | null;
    } | null;
  } | null;
};

type EpisodePage = {
  pageInfo?: { endCursor?: string | null; hasNextPage?: boolean } | null;
  edges?: ({ node?: EpisodeNode | null } | null)[];
};

/** One page; undefined when it cannot be read. */
function fetchImdbGraphqlEpisodes(
  id: string,
  after: string | null,
): Promise<EpisodePage | undefined> {
  return withTimeout(PAGE_TIMEOUT_MS, async (signal) => {
    const response = await fetch(settings.imdbGraphqlUrl, {
      method: 'POST',
      headers: {
        'content-type': 'application/json',
        'x-imdb-client-name': 'imdb-web-next',
        accept: 'application/json',
      },
      body: JSON.stringify({ query: QUERY, variables: { id, after } }),
      signal,
    });
    return response.ok ? (await response.json())?.data?.title?.episodes?.episodes : undefined;
  }).catch(() => undefined);
}

function toScore(node: EpisodeNode): ImdbEpisodeScore | null {
  const numbers = node.series?.displayableEpisodeNumber;
  const seasonNumber = Number(numbers?.displayableSeason?.season);
  const episodeNumber = Number(numbers?.episodeNumber?.episodeNumber);
  if (![seasonNumber, episodeNumber].every((one) => Number.isFinite(one) && one > 0)) return null;
  const votes = Number(node.ratingsSummary?.voteCount ?? NaN);
  return {
    seasonNumber,
    episodeNumber,
    title: node.titleText?.text || null,
    rating: parseRating(node.ratingsSummary?.aggregateRating),
    imdbId: typeof node.id === 'string' ? node.id : null,
    votes: Number.isFinite(votes) ? votes : null,
  };
}

/**
 * The scores of a season from a source in OMDb's format. None is connected, so there are none.
 * @public
 */
export const getOmdbSeasonEpisodes = async (
  _imdbId: string,
  _season: number,
): Promise<ImdbEpisodeScore[]> => [];

/**
 * The scores of a title from the same source.
 * @public
 */
export const getRealRatings = async (_imdbId: string): Promise<null> => null;

/** The scores of all of a series' episodes by `epKey`. A failed page ends the list; never rejects. */
export async function loadImdbEpisodeScores(
  imdbId: string | null,
): Promise<Map<string, ImdbEpisodeScore>> {
  const scores = new Map<string, ImdbEpisodeScore>();
  if (!imdbId || !/^tt\d+$/i.test(imdbId)) return scores;
  let after: string | null = null;
  for (let count = 0; count < MAX_PAGES; count += 1) {
    const page = await fetchImdbGraphqlEpisodes(imdbId, after);
    if (!Array.isArray(page?.edges)) break;
    for (const edge of page.edges) {
      const score = edge?.node && toScore(edge.node);
      if (score) scores.set(epKey(score), score);
    }
    if (page.pageInfo?.hasNextPage !== true || !page.pageInfo.endCursor) break;
    after = page.pageInfo.endCursor;
  }
  return scores;
}
