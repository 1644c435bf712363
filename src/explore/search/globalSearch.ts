import type { TmdbSearchResult } from '@/catalog/tmdbRecords';
import {
  hitName,
  searchMoviesOnly,
  searchPeopleOnly,
  searchTvShowsOnly,
} from '@/catalog/tmdbSearch';
import { getCurrentUserId } from '@/core/account/currentUser';
import { onUserChange } from '@/core/account/userChange';
import { unwrap } from '@/core/backend/result';
import { supabase } from '@/core/backend/supabase';
import { anyColumnContains, searchPattern } from '@/core/backend/textSearch';
import { onEpochBump } from '@/core/loading/epochs';
import type { LoadContext } from '@/core/loading/loader';
import { createMemoryCache } from '@/core/loading/memoryCache';
import { numberOf } from '@/core/values/jsonValues';
import type { Translate } from '@/i18n/textKeys';
import { getLists, getPublicUserLists } from '@/lists/service/listService';
import type { ListRecord, ListSourceType } from '@/lists/service/records';

export const SEARCH_TABS = {
  TOP: 'top',
  MOVIE: 'movie',
  TV: 'tv',
  ACTOR: 'actor',
  USERS: 'users',
  LISTS: 'lists',
} as const;

export type SearchTab = (typeof SEARCH_TABS)[keyof typeof SEARCH_TABS];

type SearchSlice<Item> = { items: readonly Item[]; hasMore: boolean };

export type SearchUser = {
  id: string;
  username: string;
  displayName: string;
  avatarUrl: string | null;
  bio: string;
};

type MediaSliceName = 'movies' | 'tvShows' | 'people';

type ListSliceName =
  | 'userLists'
  | 'publicUserLists'
  | 'officialLists'
  | 'collections'
  | 'streaming'
  | 'networks'
  | 'studios';

export type SearchResults = Record<MediaSliceName, SearchSlice<TmdbSearchResult>> & {
  users: SearchSlice<SearchUser>;
} & Record<ListSliceName, SearchSlice<ListRecord>>;

type SliceRequest = { query: string; limit: number; offset: number };

export const MIN_QUERY_LENGTH = 2;
const TMDB_PAGE_SIZE = 20;

const EMPTY: SearchSlice<never> = { items: [], hasMore: false };

const EMPTY_RESULTS: SearchResults = {
  movies: EMPTY,
  tvShows: EMPTY,
  people: EMPTY,
  users: EMPTY,
  userLists: EMPTY,
  publicUserLists: EMPTY,
  officialLists: EMPTY,
  collections: EMPTY,
  streaming: EMPTY,
  networks: EMPTY,
  studios: EMPTY,
};

const cache = createMemoryCache<ReturnType<typeof runSearch>>({ ttlMs: 45_000, capacity: 50 });
// Results hold the user's private lists.
onUserChange(cache.clear);
onEpochBump((domain) => domain === 'lists' && cache.clear());

export function getSearchTabOptions(t: Translate) {
  return Object.values(SEARCH_TABS).map((key) => ({ key, label: t(`explore.tabs.${key}`) }));
}

const readAvailable: LoadContext['readParts'] = async (reads) => {
  const parts = Object.entries(reads).map(async ([name, read]) => [
    name,
    await read.catch(() => undefined),
  ]);
  return Object.fromEntries(await Promise.all(parts));
};

/** Searches every source of a tab at once. The slice of one that fails is undefined. */
export async function globalSearch(
  text: string | null | undefined,
  options: { limit?: number; offset?: number; tab?: string } = {},
  readParts: LoadContext['readParts'] = readAvailable,
): Promise<Partial<SearchResults>> {
  const query = text?.trim() ?? '';
  if (query.length < MIN_QUERY_LENGTH) return EMPTY_RESULTS;
  const { limit = 10, offset = 0 } = options;
  const tab = Object.values(SEARCH_TABS).find((key) => key === options.tab) ?? SEARCH_TABS.TOP;
  const cacheKey = [query.toLowerCase(), tab, limit, offset].join('::');
  let slices = cache.get(cacheKey);
  if (!slices) {
    slices = runSearch(query, tab, limit, offset);
    cache.set(cacheKey, slices);
    for (const slice of Object.values(slices)) slice.catch(() => cache.delete(cacheKey));
  }
  return { ...EMPTY_RESULTS, ...(await readParts(slices)) };
}

function limitsForTab(tab: SearchTab, limit: number) {
  return tab === SEARCH_TABS.TOP
    ? { media: 10, list: Math.min(limit, 3), users: Math.min(limit, 10) }
    : { media: limit, list: limit, users: limit };
}

/** The slices of a tab, which arrive and fail each by itself. */
function runSearch(query: string, tab: SearchTab, limit: number, offset: number) {
  const limits = limitsForTab(tab, limit);
  const media = { query, offset, limit: limits.media };
  const lists = { query, offset, limit: limits.list };
  const isAsked = (ownTab: SearchTab) => tab === SEARCH_TABS.TOP || tab === ownTab;
  return {
    ...(isAsked('movie') && { movies: tmdbSlice(searchMoviesOnly, media) }),
    ...(isAsked('tv') && { tvShows: tmdbSlice(searchTvShowsOnly, media) }),
    ...(isAsked('actor') && { people: tmdbSlice(searchPeopleOnly, media) }),
    ...(isAsked('users') && { users: usersSlice({ query, offset, limit: limits.users }) }),
    ...(isAsked('lists') && {
      userLists: listsSlice(lists, 'user'),
      publicUserLists: getPublicUserLists(lists).then(unwrap),
      officialLists: listsSlice(lists, 'official'),
      collections: listsSlice(lists, 'collection'),
      streaming: listsSlice(lists, 'entity', 'streaming'),
      networks: listsSlice(lists, 'entity', 'network'),
      studios: listsSlice(lists, 'entity', 'studio'),
    }),
  };
}

async function tmdbSlice(search: typeof searchMoviesOnly, { query, limit, offset }: SliceRequest) {
  const pageOf = (index: number) => Math.floor(index / TMDB_PAGE_SIZE) + 1;
  const hits: TmdbSearchResult[] = [];
  let totalPages = 1;
  for (let page = pageOf(offset); page <= pageOf(offset + limit - 1); page++) {
    const found = await search(query, page);
    hits.push(...found.results);
    totalPages = found.totalPages;
    if (page >= totalPages) break;
  }
  const start = offset % TMDB_PAGE_SIZE;
  const items = hits.slice(start, start + limit);
  return { items, hasMore: offset + items.length < totalPages * TMDB_PAGE_SIZE };
}

/** The rows were read with one more than the limit, to tell whether there are more. */
function sliceOf<Item>(rows: Item[], limit: number): SearchSlice<Item> {
  return { items: rows.slice(0, limit), hasMore: rows.length > limit };
}

async function usersSlice({ query, limit, offset }: SliceRequest) {
  const text = query.replace(/[,()]/g, ' ').trim();
  if (text.length < MIN_QUERY_LENGTH) return EMPTY;
  const userId = await getCurrentUserId();
  const request = supabase
    .from('profiles')
    .select('id, username, display_name, avatar_url, bio')
    .not('username', 'is', null)
    .neq('username', '')
    .or(anyColumnContains(['username', 'display_name'], text))
    .order('username')
    .range(offset, offset + limit);
  const { data } = await (userId ? request.neq('id', userId) : request).throwOnError();
  const users = data.map((row): SearchUser => {
    const username = row.username ?? '';
    return {
      id: row.id ?? '',
      username,
      displayName: row.display_name || username,
      avatarUrl: row.avatar_url || null,
      bio: row.bio ?? '',
    };
  });
  return sliceOf(users, limit);
}

async function listsSlice(request: SliceRequest, sourceType: ListSourceType, category?: string) {
  const lists = await getLists({ ...request, sourceType, category, limit: request.limit + 1 });
  return sliceOf(unwrap(lists), request.limit);
}

function matchBonus(hit: TmdbSearchResult, wanted: RegExp): number {
  const name = hitName(hit).trim();
  const found = wanted.exec(name);
  if (!found?.[0]) return 0;
  if (found[0] === name) return 10_000;
  return found.index === 0 ? 2_000 : 400;
}

/** Films, series and people in one list, ranked by how well the name matches and by popularity. */
export function buildTopHits(
  hits: Partial<Record<MediaSliceName, readonly TmdbSearchResult[]>>,
  query: string | null = '',
  max = 15,
): TmdbSearchResult[] {
  const wanted = searchPattern(query ?? '');
  const scoreOf = (hit: TmdbSearchResult) =>
    numberOf(hit.popularity) +
    matchBonus(hit, wanted) +
    Math.min(numberOf(hit.vote_count), 5_000) / 100;
  return [...(hits.movies ?? []), ...(hits.tvShows ?? []), ...(hits.people ?? [])]
    .sort((a, b) => scoreOf(b) - scoreOf(a))
    .slice(0, Math.max(1, max));
}
