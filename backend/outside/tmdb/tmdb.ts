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

/** What a request asks for, beside its path. */
export type Asked = {
  catalogue: Catalogue;
  query: URLSearchParams;
  now: Date;
  page: number;
  persian: boolean;
};

/** TMDB's answer for a path such as /tv/9000001/season/2; undefined for what it does not have. */
export function answerTmdb(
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

type Section = (asked: Asked, path: string[]) => unknown;

const sections = new Map<string, Section>([
  ['search', searchSection],
  ['find', findSection],
  ['movie', (asked, path) => titleSection(asked, 'movie', path)],
  ['tv', (asked, path) => titleSection(asked, 'tv', path)],
  ['trending', trendingSection],
  ['discover', discoverSection],
  ['watch', watchSection],
  ['person', personSection],
  ['collection', collectionSection],
]);

function isMediaType(kind: string | undefined): kind is MediaType {
  return kind === 'movie' || kind === 'tv';
}

function titlePage(titles: AnyTitle[], { page, persian }: Asked) {
  return pageOf(titles, page, (title) => titleRecord(title, persian));
}

function mixedPage(entries: (AnyTitle | Person)[], { page, persian }: Asked) {
  return pageOf(entries, page, (entry) =>
    'mediaType' in entry
      ? mixedRecord(entry, persian)
      : { ...personRecord(entry), media_type: 'person' },
  );
}

function searchSection(asked: Asked, [kind]: string[]) {
  const { catalogue } = asked;
  const query = asked.query.get('query') ?? '';
  if (isMediaType(kind)) {
    const found = search(titlesOf(catalogue, kind), query);
    return pageOf(found, asked.page, (title) => ({
      ...titleRecord(title, asked.persian),
      ...(title.mediaType === 'tv' && {
        last_air_date: scheduleAt(title, asked.now).last?.airDate ?? null,
      }),
    }));
  }
  if (kind === 'person') return pageOf(search(catalogue.people, query), asked.page, personRecord);
  if (kind !== 'multi') return undefined;
  const everything = [...catalogue.films, ...catalogue.allSeries, ...catalogue.people];
  return mixedPage(search(everything, query), asked);
}

function findSection({ catalogue, query, persian }: Asked, [id]: string[]) {
  return id && findByOutsideId(catalogue, id, query.get('external_source'), persian);
}

function titleSection(asked: Asked, kind: MediaType, path: string[]): unknown {
  const { catalogue, now } = asked;
  const [id = '', part, ...rest] = path;
  const list = LIST_NAMES.find((name) => name === id);
  if (list && !part)
    return hasList(kind, list) && titlePage(namedList(catalogue, kind, list, now), asked);
  const title = kind === 'movie' ? catalogue.film(Number(id)) : catalogue.series(Number(id));
  if (!title) return undefined;
  if (!part) return titleDetails(title, asked);
  if (part !== 'season') return rest.length === 0 ? parts.get(part)?.(title, asked) : undefined;
  if (title.mediaType === 'movie') return undefined;
  const [season, word, episode, below] = rest;
  if (!word) return seasonDetails(title, Number(season), asked);
  if (word !== 'episode') return undefined;
  return episodeDetails(title, Number(season), Number(episode), below, asked);
}

function hasList(kind: MediaType, list: ListName): true | undefined {
  return kind === 'movie' || list === 'popular' || list === 'top_rated' || undefined;
}

function trendingSection(asked: Asked, [kind, window]: string[]) {
  const { catalogue } = asked;
  if (window !== 'day' && window !== 'week') return undefined;
  if (kind === 'person') return mixedPage(trendingPeople(catalogue, window), asked);
  if (kind === 'all') return mixedPage(trendingMix(catalogue, window), asked);
  return isMediaType(kind) ? mixedPage(trendingTitles(catalogue, kind, window), asked) : undefined;
}

/** Every sixth entry is a person, as long as there are any. */
function trendingMix(catalogue: Catalogue, window: Window): (AnyTitle | Person)[] {
  const people = trendingPeople(catalogue, window);
  return trendingTitles(catalogue, 'all', window).flatMap((title, index) => {
    const person = index % 5 === 4 ? people[(index - 4) / 5] : undefined;
    return person ? [title, person] : [title];
  });
}

function discoverSection(asked: Asked, [kind]: string[]) {
  if (!isMediaType(kind)) return undefined;
  return titlePage(discover(titlesOf(asked.catalogue, kind), asked.query), asked);
}

function watchSection({ catalogue, query }: Asked, [word, kind]: string[]) {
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

function personSection(asked: Asked, [id, part]: string[]) {
  const { catalogue, page } = asked;
  if (id === 'popular') return pageOf(popularPeople(catalogue), page, personRecord);
  const person = catalogue.person(Number(id));
  if (!person) return undefined;
  if (part === 'combined_credits') return combinedCredits(person, asked);
  return part ? undefined : personDetails(person, asked);
}

function collectionSection({ catalogue, persian }: Asked, [id]: string[]) {
  const collection = catalogue.collections.find((entry) => entry.id === Number(id));
  return (
    collection && {
      id: collection.id,
      name: collection.name,
      overview: collection.overview,
      poster_path: collection.posterPath,
      backdrop_path: collection.backdropPath,
      parts: collection.films.map((film) => mixedRecord(film, persian)),
    }
  );
}
