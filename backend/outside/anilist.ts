import { searchNames } from './tmdb/search.ts';
import type { AnimeEntry } from '../demo/catalogue/anime.ts';
import type { Catalogue } from '../demo/catalogue/catalogue.ts';
import { byPopularity } from '../demo/catalogue/lists.ts';

type Variables = {
  search?: string;
  ids?: number[];
  season?: string;
  seasonYear?: number;
  page?: number;
  perPage?: number;
};

const MINUTE_MS = 60_000;
const REQUESTS_A_MINUTE = 30;

/** AniList at times refuses all requests of a server; here, always those for this series. */
const REFUSED = '凧の季節';
const DISABLED =
  'The AniList API has been temporarily disabled due to severe stability issues. Please check back later.';

const refusal = (status: number, message: string, headers?: Record<string, string>) =>
  Response.json({ data: null, errors: [{ message, status }] }, { status, headers });

/** AniList's GraphQL: entries by name, by id or by season, in pages. */
export function anilistService(catalogue: Catalogue, now: () => Date, limitsCalls = false) {
  let minute = { start: 0, requests: 0 };
  return async (request: Request): Promise<Response> => {
    const { variables = {} } = (await request.json()) as { variables?: Variables };
    const time = now().getTime();
    if (time - minute.start >= MINUTE_MS) minute = { start: time, requests: 0 };
    minute.requests += 1;
    if (limitsCalls && minute.requests > REQUESTS_A_MINUTE) {
      const seconds = Math.ceil((minute.start + MINUTE_MS - time) / 1000);
      return refusal(429, 'Too Many Requests.', { 'retry-after': String(seconds) });
    }
    if (variables.search === REFUSED) return refusal(403, DISABLED);
    return Response.json({ data: { Page: pageOf(catalogue.anime, variables) } });
  };
}

function pageOf(anime: AnimeEntry[], variables: Variables) {
  const page = variables.page ?? 1;
  const perPage = Math.min(50, variables.perPage ?? 50);
  const found = find(anime, variables);
  return {
    pageInfo: {
      total: found.length,
      currentPage: page,
      hasNextPage: page * perPage < found.length,
    },
    media: found.slice((page - 1) * perPage, page * perPage).map((entry) => mediaOf(entry, anime)),
  };
}

function find(entries: AnimeEntry[], { search, ids, season, seasonYear }: Variables): AnimeEntry[] {
  if (ids) return entries.filter((entry) => ids.includes(entry.id));
  if (search) return searchNames(entries, search, namesOf);
  const found = ofSeason(entries, { season, seasonYear });
  // The demo outlives the season in which its data was made: an empty one repeats that season.
  return found.length > 0 ? found : ofSeason(entries, entries.at(-1)!);
}

function ofSeason(entries: AnimeEntry[], { season, seasonYear }: Variables): AnimeEntry[] {
  return entries
    .filter((entry) => entry.season === season && entry.seasonYear === seasonYear)
    .toSorted(byPopularity);
}

function namesOf(entry: AnimeEntry): string[] {
  return [entry.english, entry.romaji, entry.native, ...entry.synonyms].filter((n) => n !== null);
}

function mediaOf(entry: AnimeEntry, all: AnimeEntry[]) {
  const [year, month, day] = entry.startDate.split('-').map(Number);
  const related = [
    { relationType: 'SEQUEL', id: entry.sequelId },
    { relationType: 'PREQUEL', id: all.find((other) => other.sequelId === entry.id)?.id },
  ];
  return {
    id: entry.id,
    idMal: entry.idMal,
    type: 'ANIME',
    format: 'TV',
    episodes: entry.episodes,
    averageScore: entry.averageScore,
    popularity: entry.popularity,
    season: entry.season,
    seasonYear: entry.seasonYear,
    startDate: { year, month, day },
    title: { romaji: entry.romaji, english: entry.english, native: entry.native },
    synonyms: entry.synonyms,
    studios: { nodes: [{ name: entry.studio }] },
    relations: {
      edges: related
        .filter(({ id }) => id)
        .map(({ relationType, id }) => ({ relationType, node: { id, type: 'ANIME' } })),
    },
  };
}
