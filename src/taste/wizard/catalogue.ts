import { getTitleCredits, getTitleRecommendations } from '@/catalog/tmdb';
import { tmdbList, tmdbTrending } from '@/catalog/tmdbLists';
import { getPersonCombinedCredits, getPopularPeople, isAsOneself } from '@/catalog/tmdbPeople';
import type { TmdbCredits, TmdbSearchResult } from '@/catalog/tmdbRecords';
import { searchPeople, searchTitles } from '@/catalog/tmdbSearch';
import type { MediaType } from '@/core/backend/database';

import { type PersonPick, pickKey, type TitlePick } from './selection';

/** How many entries a grid keeps of its first page. */
export const GRID_SIZE = 18;

const TITLE_SOURCE_CYCLE = ['popular', 'top_rated', 'trending'] as const;
const DIRECTOR_SEED_FILMS = 10;
const MAX_SIMILAR = 12;
const SIMILAR_PEOPLE_TITLES = 3;
const SIMILAR_PEOPLE_CAST = 12;

type PersonEntry = Pick<
  TmdbSearchResult,
  'id' | 'name' | 'profile_path' | 'known_for_department'
> & { job?: string | null };

function mediaTypeOf({ media_type }: TmdbSearchResult): MediaType | undefined {
  return media_type === 'movie' || media_type === 'tv' ? media_type : undefined;
}

function toTitlePick(result: TmdbSearchResult, fallback?: MediaType): TitlePick | null {
  const mediaType = mediaTypeOf(result) ?? fallback;
  const title = result.title || result.name;
  if (!result.id || !mediaType || !title) return null;
  return { tmdbId: result.id, mediaType, title, posterPath: result.poster_path ?? null };
}

function toPersonPick(entry: PersonEntry): PersonPick | null {
  if (!entry.id || !entry.name) return null;
  const directs = entry.job === 'Director' || entry.known_for_department === 'Directing';
  return {
    tmdbId: entry.id,
    name: entry.name,
    profilePath: entry.profile_path ?? null,
    role: directs ? 'director' : 'actor',
  };
}

const toTitlePicks = (results: TmdbSearchResult[], fallback?: MediaType) =>
  results.flatMap((result) => toTitlePick(result, fallback) ?? []);
const toPersonPicks = (entries: PersonEntry[]) =>
  entries.flatMap((entry) => toPersonPick(entry) ?? []);
const isDirector = ({ role }: PersonPick) => role === 'director';
const directorsOf = ({ crew }: TmdbCredits) => crew.filter(({ job }) => job === 'Director');

/** The text to search for; null for one so short that the grid browses instead. */
function searchText(query: string): string | null {
  const text = query.trim();
  return text.length > 1 ? text : null;
}

/** Pages of the grid take turns among the lists. */
function pageSlot(pageIndex: number) {
  const { length } = TITLE_SOURCE_CYCLE;
  return {
    list: TITLE_SOURCE_CYCLE[pageIndex % length]!,
    page: Math.floor(pageIndex / length) + 1,
  };
}

function fetchTitleSource(mediaType: MediaType, pageIndex: number): Promise<TmdbSearchResult[]> {
  const { list, page } = pageSlot(pageIndex);
  return list === 'trending'
    ? tmdbTrending(mediaType, 'week', page)
    : tmdbList(mediaType, list, page);
}

/** A failed lookup loses only that title's people. */
function creditsOrNone(mediaType: MediaType, id: number): Promise<TmdbCredits> {
  return getTitleCredits(mediaType, id).catch(() => ({ cast: [], crew: [] }));
}

/** Each person once, in the order of first appearance, with how often they appear. */
function tally(people: PersonPick[]) {
  const byId = new Map<number, { person: PersonPick; hits: number }>();
  for (const person of people) {
    const entry = byId.get(person.tmdbId) ?? { person, hits: 0 };
    byId.set(person.tmdbId, { ...entry, hits: entry.hits + 1 });
  }
  return [...byId.values()];
}

/** A search has one page only. */
export async function fetchTitlePage(
  mediaType: MediaType,
  query: string,
  pageIndex: number,
): Promise<TitlePick[]> {
  const text = searchText(query);
  if (!text) return toTitlePicks(await fetchTitleSource(mediaType, pageIndex), mediaType);
  if (pageIndex > 0) return [];
  return toTitlePicks(await searchTitles(text)).filter((pick) => pick.mediaType === mediaType);
}

export async function fetchActorPage(query: string, pageIndex: number): Promise<PersonPick[]> {
  const text = searchText(query);
  const entries = await (text
    ? searchPeople(text, pageIndex + 1)
    : getPopularPeople(pageIndex + 1));
  return toPersonPicks(entries).filter((person) => !isDirector(person));
}

/** TMDB has no list of directors, so browsing takes those of the listed films. */
export async function fetchDirectorPage(query: string, pageIndex: number): Promise<PersonPick[]> {
  const text = searchText(query);
  if (text) {
    // Someone known for acting may direct as well.
    const people = toPersonPicks(await searchPeople(text, pageIndex + 1));
    return [...people.filter(isDirector), ...people.filter((person) => !isDirector(person))];
  }
  const films = (await fetchTitleSource('movie', pageIndex)).slice(0, DIRECTOR_SEED_FILMS);
  const credits = await Promise.all(films.map(({ id }) => creditsOrNone('movie', id)));
  return tally(toPersonPicks(credits.flatMap(directorsOf))).map(({ person }) => person);
}

export async function fetchSimilarTitles(
  { mediaType, tmdbId }: TitlePick,
  excludedKeys: Set<string>,
): Promise<TitlePick[]> {
  return toTitlePicks(await getTitleRecommendations(mediaType, tmdbId), mediaType)
    .filter((pick) => !excludedKeys.has(pickKey(pick)))
    .slice(0, MAX_SIMILAR);
}

/** Those who appear most often in the person's best known titles, talk shows aside. */
export async function fetchSimilarPeople(
  personId: number,
  excludedIds: Set<number>,
): Promise<PersonPick[]> {
  const titles = (await getPersonCombinedCredits(personId))
    .filter((title) => mediaTypeOf(title) && !isAsOneself(title.character))
    .sort((a, b) => (b.vote_count ?? 0) - (a.vote_count ?? 0))
    .slice(0, SIMILAR_PEOPLE_TITLES);
  const credits = await Promise.all(
    titles.map((title) => creditsOrNone(mediaTypeOf(title)!, title.id)),
  );
  const entries = credits.flatMap((title) => [
    ...title.cast.slice(0, SIMILAR_PEOPLE_CAST),
    ...directorsOf(title),
  ]);
  return tally(toPersonPicks(entries.filter(({ id }) => id !== personId && !excludedIds.has(id))))
    .sort((a, b) => b.hits - a.hits)
    .slice(0, MAX_SIMILAR)
    .map(({ person }) => person);
}

/** Inserts the items that the list lacks after the index; at the end for an index below 0. */
export function insertAfter<Item>(
  list: Item[],
  index: number,
  items: Item[],
  keyOf: (item: Item) => string,
): Item[] {
  const keys = new Set(list.map(keyOf));
  const added = items.filter((item) => !keys.has(keyOf(item)));
  if (!added.length) return list;
  const position = index < 0 ? list.length : index + 1;
  return [...list.slice(0, position), ...added, ...list.slice(position)];
}
