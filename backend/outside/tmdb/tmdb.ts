import { discover } from './discover.ts';
import { episodeDetails, seasonDetails } from './episodes.ts';
import { findByOutsideId } from './find.ts';
import { combinedCredits, personDetails } from './people.ts';
import { mixedRecord, pageOf, personRecord, titleRecord } from './records.ts';
import { search } from './search.ts';
import { parts, titleDetails } from './titles.ts';
import type { Catalogue } from '../../demo/catalogue/catalogue.ts';
import {
  LIST_NAMES,
  namedList,
  popularPeople,
  titlesOf,
  trendingPeople,
  trendingTitles,
  type AnyTitle,
  type ListName,
  type Window,
} from '../../demo/catalogue/lists.ts';
import { scheduleAt } from '../../demo/catalogue/schedule.ts';
import type { MediaType, Person } from '../../demo/catalogue/types.ts';

/** A request's parameters, and the catalogue to serve it from. */
export type RequestContext = {
  catalogue: Catalogue;
  query: URLSearchParams;
  now: Date;
  page: number;
  persian: boolean;
};

/** TMDB's response body for a path such as /tv/9000001/season/2; undefined if not found. */
export function handleTmdb(
  catalogue: Catalogue,
  path: string,
  query: URLSearchParams,
  now: Date,
): unknown {
  const [section = '', ...rest] = path.split('/').slice(1);
  const page = Math.max(1, Math.floor(Number(query.get('page'))) || 1);
  const persian = query.get('language')?.startsWith('fa') ?? false;
  return sections.get(section)?.({ catalogue, query, now, page, persian }, rest);
}

type Section = (context: RequestContext, path: string[]) => unknown;

const sections = new Map<string, Section>([
  ['search', searchSection],
  ['find', findSection],
  ['movie', (context, path) => titleSection(context, 'movie', path)],
  ['tv', (context, path) => titleSection(context, 'tv', path)],
  ['trending', trendingSection],
  ['discover', discoverSection],
  ['watch', watchSection],
  ['person', personSection],
  ['collection', collectionSection],
]);

function isMediaType(kind: string | undefined): kind is MediaType {
  return kind === 'movie' || kind === 'tv';
}

function titlePage(titles: AnyTitle[], { page, persian }: RequestContext) {
  return pageOf(titles, page, (title) => titleRecord(title, persian));
}

function peoplePage(people: Person[], context: RequestContext) {
  return pageOf(people, context.page, (person) => {
    const { cast, crew } = combinedCredits(person, context);
    return { ...personRecord(person, context.persian), known_for: [...cast, ...crew].slice(0, 3) };
  });
}

function mixedPage(entries: (AnyTitle | Person)[], { page, persian }: RequestContext) {
  return pageOf(entries, page, (entry) =>
    'mediaType' in entry
      ? mixedRecord(entry, persian)
      : { ...personRecord(entry, persian), media_type: 'person' },
  );
}

function searchSection(context: RequestContext, [kind]: string[]) {
  const { catalogue } = context;
  const query = context.query.get('query') ?? '';
  if (isMediaType(kind)) {
    const found = search(titlesOf(catalogue, kind), query);
    return pageOf(found, context.page, (title) => ({
      ...titleRecord(title, context.persian),
      ...(title.mediaType === 'tv' && {
        last_air_date: scheduleAt(title, context.now).last?.airDate ?? null,
      }),
    }));
  }
  if (kind === 'person') return peoplePage(search(catalogue.people, query), context);
  if (kind !== 'multi') return undefined;
  const everything = [...catalogue.films, ...catalogue.allSeries, ...catalogue.people];
  return mixedPage(search(everything, query), context);
}

function findSection({ catalogue, query, persian }: RequestContext, [id]: string[]) {
  return id && findByOutsideId(catalogue, id, query.get('external_source'), persian);
}

function titleSection(context: RequestContext, kind: MediaType, path: string[]): unknown {
  const { catalogue, now } = context;
  const [id = '', part, ...rest] = path;
  const list = LIST_NAMES.find((name) => name === id);
  if (list && !part)
    return hasList(kind, list) && titlePage(namedList(catalogue, kind, list, now), context);
  const title = kind === 'movie' ? catalogue.film(Number(id)) : catalogue.series(Number(id));
  if (!title) return undefined;
  if (!part) return titleDetails(title, context);
  if (part !== 'season') return rest.length === 0 ? parts.get(part)?.(title, context) : undefined;
  if (title.mediaType === 'movie') return undefined;
  const [season, word, episode, below] = rest;
  if (!word) return seasonDetails(title, Number(season), context);
  if (word !== 'episode') return undefined;
  return episodeDetails(title, Number(season), Number(episode), below, context);
}

function hasList(kind: MediaType, list: ListName): true | undefined {
  return kind === 'movie' || list === 'popular' || list === 'top_rated' || undefined;
}

function trendingSection(context: RequestContext, [kind, window]: string[]) {
  const { catalogue } = context;
  if (window !== 'day' && window !== 'week') return undefined;
  if (kind === 'person') return mixedPage(trendingPeople(catalogue, window), context);
  if (kind === 'all') return mixedPage(trendingMix(catalogue, window), context);
  return isMediaType(kind)
    ? mixedPage(trendingTitles(catalogue, kind, window), context)
    : undefined;
}

/** Every sixth entry is a person, as long as there are any. */
function trendingMix(catalogue: Catalogue, window: Window): (AnyTitle | Person)[] {
  const people = trendingPeople(catalogue, window);
  return trendingTitles(catalogue, 'all', window).flatMap((title, index) => {
    const person = index % 5 === 4 ? people[(index - 4) / 5] : undefined;
    return person ? [title, person] : [title];
  });
}

function discoverSection(context: RequestContext, [kind]: string[]) {
  if (!isMediaType(kind)) return undefined;
  return titlePage(discover(titlesOf(context.catalogue, kind), context.query), context);
}

function watchSection({ catalogue, query }: RequestContext, [word, kind]: string[]) {
  if (word !== 'providers' || !isMediaType(kind)) return undefined;
  const services = (query.get('watch_region') ?? 'US') === 'US' ? catalogue.streamingServices : [];
  return {
    results: services.map((service, index) => ({
      provider_id: service.id,
      provider_name: service.name,
      logo_path: service.logoPath,
      display_priority: index,
    })),
  };
}

function personSection(context: RequestContext, [id, part]: string[]) {
  const { catalogue } = context;
  if (id === 'popular') return peoplePage(popularPeople(catalogue), context);
  const person = catalogue.person(Number(id));
  if (!person) return undefined;
  if (part === 'combined_credits') return combinedCredits(person, context);
  return part ? undefined : personDetails(person, context);
}

function collectionSection({ catalogue, persian }: RequestContext, [id]: string[]) {
  const collection = catalogue.collections.find((entry) => entry.id === Number(id));
  return (
    collection && {
      id: collection.id,
      name: collection.name,
      overview: persian ? '' : collection.overview,
      poster_path: collection.posterPath,
      backdrop_path: collection.backdropPath,
      parts: collection.films.map((film) => mixedRecord(film, persian)),
    }
  );
}
