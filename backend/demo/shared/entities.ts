/*
 * Turns the catalogue into rows for collections, for services, networks and studios with pages,
 * for newly added titles and for Filimo's own catalogue. entityRows only returns rows, which the
 * caller inserts. completeServices instead updates streaming entities in the database, so it must
 * run once they are there. Both take source numbers from sourceId, and the feed of additions uses
 * it too, so that a feed row and its service carry the same number.
 */
import type { NewRow } from '@/core/backend/database';

import type { Sql } from '../../database/database.ts';
import type { Catalogue } from '../catalogue/catalogue.ts';
import { dayOf, isoDay } from '../catalogue/days.ts';
import { filimoTitles, filimoUrl } from '../catalogue/filimo.ts';
import { dateOf, type AnyTitle } from '../catalogue/lists.ts';
import { hash, pick, share } from '../catalogue/random.ts';
import { uuid } from '../ids.ts';
import type { Rows } from '../rows.ts';

type Entity = Pick<
  NewRow<'entities'>,
  'title' | 'kind' | 'tmdb_id' | 'logo_path' | 'backdrop_path'
> & { provider_slug?: string };

/** Beside those of every project. */
const SERVICES = [192];
/**
 * These names and the studios below must match catalogue entries exactly, since a name that isn't
 * found makes entityRows throw.
 */
const NETWORKS = ['Harbour One', 'Kestrel TV', 'Lumen North'];
const STUDIOS = ['Lantern Works', 'Blue Door Films', 'Paper Crane Animation'];
const FILIMO = 'filimo';

/** Film collections, and the services, networks and studios that have a page of their own. */
export function entityRows(catalogue: Catalogue): Rows {
  const named = (names: string[], kind: 'network' | 'studio') =>
    names.map((name): Entity => {
      const all = kind === 'network' ? catalogue.networks : catalogue.studios;
      const company = all.find((entry) => entry.name === name)!;
      // includes compares object identity, so titles must hold the same company objects as the
      // catalogue's own lists, not copies.
      const backdrop_path = backdropOf(
        kind === 'network'
          ? catalogue.allSeries.filter(({ networks }) => networks.includes(company))
          : catalogue.films.filter(({ studios }) => studios.includes(company)),
        company.id,
      );
      return { title: name, kind, tmdb_id: company.id, logo_path: company.logoPath, backdrop_path };
    });
  const entities: Entity[] = [
    ...SERVICES.map((id): Entity => {
      const { name, logoPath } = catalogue.streamingServices.find((entry) => entry.id === id)!;
      // No backdrop yet: completeServices goes through all the catalogue's streaming services,
      // this one among them, and sets it.
      return { title: name, kind: 'streaming', tmdb_id: id, logo_path: logoPath };
    }),
    // This logo is bundled with the app.
    {
      title: 'Filimo',
      kind: 'streaming',
      tmdb_id: null,
      logo_path: null,
      backdrop_path: backdropOf(filimoTitles(catalogue), 0),
      provider_slug: FILIMO,
    },
    ...named(NETWORKS, 'network'),
    ...named(STUDIOS, 'studio'),
  ];
  // Positions follow the order of the array: the one service gets 101, Filimo 102 and the first
  // network 103. Ids come from the title alone, so no two entities may share one, even if they
  // differ in kind.
  return {
    collections: catalogue.collections.map((collection, index) => ({
      id: uuid('collection', collection.id),
      title: collection.name,
      description: collection.overview,
      category: index === 0 ? 'Drama' : 'Adventure',
      tmdb_collection_id: collection.id,
      position: index + 1,
    })),
    entities: entities.map(({ provider_slug = null, ...entity }, index) => ({
      ...entity,
      provider_slug,
      id: uuid('entity', entity.title),
      logo_contain: entity.kind !== 'streaming',
      watchmode_source_id: entity.kind === 'streaming' ? sourceId(entity.tmdb_id) : null,
      position: 101 + index,
    })),
    streaming_additions: additions(catalogue),
    titles: filimoCatalogue(catalogue),
  };
}

/** The pictures, and the feeds of new titles, of the services that every project has. */
export async function completeServices(sql: Sql, catalogue: Catalogue): Promise<void> {
  const titles = [...catalogue.films, ...catalogue.allSeries];
  for (const { id, logoPath } of catalogue.streamingServices) {
    const offered = titles.filter(({ providers }) => providers.includes(id));
    // A service without a streaming row matches nothing and is passed over silently. Filimo is
    // untouched, because its tmdb_id is null.
    await sql.query(
      `update public.entities set logo_path = $2, watchmode_source_id = $3, backdrop_path = $4
       where kind = 'streaming' and tmdb_id = $1`,
      [id, logoPath, sourceId(id), backdropOf(offered, id)],
    );
  }
}

/** A picture from one of the titles, or none. */
function backdropOf(titles: AnyTitle[], id: number): string | null {
  // Titles without a picture add nothing to the list, so pick only sees real paths.
  const paths = titles.flatMap(({ backdropPath }) => backdropPath ?? []);
  return paths.length ? pick(paths, 'entity', id) : null;
}

/**
 * Service 8 becomes 1008 and 337 becomes 1337. Null, undefined and 0 all give null, which is how
 * Filimo ends up without a source.
 */
function sourceId(service: number | null | undefined): number | null {
  return service ? 1000 + service : null;
}

/** Days before the start on which titles came: 14 in the last two weeks, 8 more up to a month ago. */
const NETFLIX_DAYS = [
  ...[0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 16, 18, 20, 22, 24, 26, 28, 30],
  ...Array.from({ length: 23 }, (_, index) => 33 + index * 6),
];
/**
 * Sparser than the list above: only one day falls in the last two weeks, and one more within the
 * month.
 */
const DISNEY_DAYS = [4, 17, 40, 66, 90, 121];

function additions(catalogue: Catalogue): NonNullable<Rows['streaming_additions']> {
  const today = dayOf(catalogue.start);
  const titles = [...catalogue.films, ...catalogue.allSeries].filter(
    ({ group }) => group === 'older',
  );
  // The service is part of the hash, so a title on both services can take a different place in
  // each feed. The cut to days.length keeps days[index] defined. With fewer titles than days, the
  // furthest days stay unused. For service 8, the title at index 14 was added 16 days before the
  // start.
  return [
    { service: 8, days: NETFLIX_DAYS },
    { service: 337, days: DISNEY_DAYS },
  ].flatMap(({ service, days }) =>
    titles
      .filter(({ providers }) => providers.includes(service))
      .sort((one, other) => hash('added', service, one.id) - hash('added', service, other.id))
      .slice(0, days.length)
      .map((title, index) => ({
        source_id: sourceId(service)!,
        region: 'US',
        tmdb_id: title.id,
        media_type: title.mediaType,
        title: title.name,
        poster_path: title.posterPath,
        added_date: isoDay(today - days[index]!),
      })),
  );
}

/**
 * Includes the unmatched title, so at most 17 come from the catalogue.
 */
const FILIMO_TITLES = 18;

/** What Filimo has: titles with Persian names, and one that TMDB does not know. */
function filimoCatalogue(catalogue: Catalogue): NonNullable<Rows['titles']> {
  const sure = filimoTitles(catalogue);
  // Fills up the list with titles that have both a Persian name and a date, since the rows need
  // them for the link and the year.
  const others = [...catalogue.films, ...catalogue.allSeries]
    .filter((title) => title.nameFa && dateOf(title) && !sure.includes(title))
    .sort((one, other) => share('filimo', one.id) - share('filimo', other.id));
  // The media type is part of the id because a film and a series can have the same TMDB number.
  const row = (title: AnyTitle): NewRow<'titles'> => ({
    id: uuid('filimo', title.mediaType, title.id),
    provider_slug: FILIMO,
    tmdb_id: title.id,
    tmdb_media_type: title.mediaType,
    media_type: title.mediaType,
    title_fa: title.nameFa,
    title_en: title.name,
    year: Number(dateOf(title).slice(0, 4)),
    poster_url: `/images/tmdb/t/p/w342/p-${title.id}-2.jpg`,
    provider_url: filimoUrl(title.nameFa!),
  });
  // The sure titles stand first so that the cut falls on the others.
  return [
    ...[...sure, ...others].slice(0, FILIMO_TITLES - 1).map(row),
    {
      id: uuid('filimo', 'unmatched'),
      provider_slug: FILIMO,
      tmdb_id: null,
      tmdb_media_type: null,
      media_type: 'movie',
      title_fa: 'کوچهٔ بی‌چراغ',
      title_en: null,
      year: 2017,
      poster_url: '/images/tmdb/t/p/w342/p-1-1.jpg',
      provider_url: filimoUrl('کوچهٔ بی‌چراغ'),
    },
  ];
}
