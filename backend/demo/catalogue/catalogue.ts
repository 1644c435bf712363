/*
 * Assembles films, series, people, collections and anime into one object and answers lookups by
 * id, label, group and mood. Rows from the tables and the generators become titles, whose place in
 * the list decides label and id, except for built-in titles and a few with ids of their own. Later
 * steps then change those same title objects: collections, casting and known ratings write into
 * them. The order in the constructor is therefore part of the design.
 */
import { makeAnime, type AnimeEntry } from './anime.ts';
import { castTitles } from './casting.ts';
import { makeCollections } from './collections.ts';
import { networks, streamingServices, studios } from './companies.ts';
import { dayOf, isoDay } from './days.ts';
import { makeFilm } from './films.ts';
import { generatedFilms, generatedSeries } from './generated.ts';
import { makePeople } from './people.ts';
import { makeSeries } from './series.ts';
import { builtInFilms, builtInSeries } from './tables/builtIn.ts';
import { placedFilms } from './tables/placedFilms.ts';
import { placedSeries } from './tables/placedSeries.ts';
import type { Place } from './titles.ts';
import type { Collection, Film, Group, Mood, Person, Series } from './types.ts';

/** Films with ids of their own; the last one shares its id with a series. */
const OWN_FILM_IDS: Record<number, number> = { 33: 1368337, 34: 8_000_777 };
/**
 * Film F34 and series S35 share this id, so an id identifies a title only together with its kind.
 * Generated films count up from 8000101, and the 677th would reach the same number.
 */
const OWN_SERIES_IDS: Record<number, number> = { 35: 8_000_777 };

/**
 * Leaves numbers 1 to 100 to the placed rows; more of them would repeat the labels of generated
 * titles.
 */
const FIRST_GENERATED = 101;

/** The demo catalogue. It is deterministic for a given start time. */
export class Catalogue {
  readonly films: Film[];
  readonly allSeries: Series[];
  readonly people: Person[];
  readonly collections: Collection[];
  readonly anime: AnimeEntry[];
  readonly networks = Object.values(networks);
  readonly studios = Object.values(studios);
  readonly streamingServices = streamingServices;

  /**
   * Films and series have separate maps because their ids may coincide; one map would lose a
   * title.
   */
  private readonly filmsById: Map<number, Film>;
  private readonly seriesById: Map<number, Series>;
  private readonly peopleById: Map<number, Person>;
  private readonly labelled: Map<string, Film | Series>;

  constructor(readonly start: Date) {
    this.films = makeFilms(start);
    this.allSeries = makeAllSeries(start);
    this.people = makePeople(dayOf(start));
    // Also writes collectionId into the member films.
    this.collections = makeCollections(this.films);
    // Returns nothing: it sets cast and crew on the titles, and needs all three lists.
    castTitles(this.films, this.allSeries, this.people);
    this.filmsById = new Map(this.films.map((film) => [film.id, film]));
    this.seriesById = new Map(this.allSeries.map((series) => [series.id, series]));
    this.peopleById = new Map(this.people.map((person) => [person.id, person]));
    // Labels must be unique across both kinds, as a later title would replace an earlier one here.
    this.labelled = new Map([...this.films, ...this.allSeries].map((t) => [t.label, t]));
    // Looks titles up by label, so the map above has to be filled first.
    giveKnownRatings(this);
    // Receives this object while it is still being built, and uses byLabel, seriesOf and start,
    // which are ready by now.
    this.anime = makeAnime(this);
  }

  film(id: number): Film | undefined {
    return this.filmsById.get(id);
  }

  series(id: number): Series | undefined {
    return this.seriesById.get(id);
  }

  person(id: number): Person | undefined {
    return this.peopleById.get(id);
  }

  /** F01 to F34 and S01 to S37 are placed by hand; generated ones go on from F101 and S101. */
  byLabel(label: `F${string}`): Film;
  byLabel(label: `S${string}`): Series;
  byLabel(label: string): Film | Series;
  byLabel(label: string): Film | Series {
    // An unknown label throws instead of giving undefined as the id lookups do, so a mistyped
    // label stops the build of the demo data. Built-in titles are found under labels such as
    // "film-" followed by their id.
    const title = this.labelled.get(label);
    if (!title) throw new Error(`The catalogue has no ${label}`);
    return title;
  }

  /** P01 to P70 are the known people. */
  personByLabel(label: `P${string}`): Person {
    const person = this.people.find((entry) => entry.label === label);
    if (!person) throw new Error(`The catalogue has no ${label}`);
    return person;
  }

  filmsOf(group: Group): Film[] {
    return this.films.filter((film) => film.group === group);
  }

  seriesOf(group: Group): Series[] {
    return this.allSeries.filter((series) => series.group === group);
  }

  /** The titles that only the community has: 12 for each mood. */
  crowdPool(mood?: Mood): (Film | Series)[] {
    const titles = [...this.films, ...this.allSeries];
    // A title without a mood is never in the pool; leaving out the argument returns those of all
    // moods.
    return titles.filter((title) => title.mood && (!mood || title.mood === mood));
  }
}

export function buildCatalogue(start: Date): Catalogue {
  return new Catalogue(start);
}

function placeOf(kind: 'F' | 'S', number: number, group: Group, ownId?: number): Place {
  // Film 1 becomes 8000001 with label F01, and series 101 becomes 9000101 with label S101, since
  // padding only affects numbers below 10.
  const id = ownId ?? (kind === 'F' ? 8_000_000 : 9_000_000) + number;
  return { id, label: kind + String(number).padStart(2, '0'), group };
}

function makeFilms(start: Date): Film[] {
  // Positions count from 1 and decide label and id, so a row inserted in the middle renumbers
  // those after it, along with the labels that roles, ratings and accounts refer to. New rows
  // belong at the end of their table.
  return [
    ...placedFilms.map((row, index) =>
      makeFilm(row, placeOf('F', index + 1, 'placed', OWN_FILM_IDS[index + 1]), start),
    ),
    ...builtInFilms.map(([id, row]) =>
      makeFilm(row, { id, label: `film-${id}`, group: 'built-in' }, start),
    ),
    ...generatedFilms(start).map(({ group, row }, index) =>
      makeFilm(row, placeOf('F', FIRST_GENERATED + index, group), start),
    ),
  ];
}

function makeAllSeries(start: Date): Series[] {
  return [
    ...placedSeries.map((row, index) =>
      makeSeries(row, placeOf('S', index + 1, 'placed', OWN_SERIES_IDS[index + 1]), start),
    ),
    ...builtInSeries.map(([id, row]) =>
      makeSeries(row, { id, label: `series-${id}`, group: 'built-in' }, start),
    ),
    ...generatedSeries(start).map(({ group, row }, index) =>
      makeSeries(row, placeOf('S', FIRST_GENERATED + index, group), start),
    ),
  ];
}

/** Ratings that the demo data relies on. */
function giveKnownRatings(catalogue: Catalogue): void {
  // The other lines rely on F01, F02 and F33 having ratings; only F31 is left without.
  catalogue.byLabel('F31').ratings = null;
  catalogue.byLabel('F01').ratings!.cinemascore = 'A-';
  catalogue.byLabel('F02').ratings!.cinemascore = 'B+';
  // Never shown among the digital releases, so it must not count among the trending ones either.
  catalogue.byLabel('F33').ratings!.imdbVotes = 410;
  // Nor may those that only come out at home next week.
  const today = isoDay(dayOf(catalogue.start));
  // The ratings object is the film's own, so the assignment below reaches the catalogue. A film
  // out at home today is left alone; for a later one 5000 votes become 940, while 300 stay 300.
  for (const { digitalDate, ratings } of catalogue.films) {
    if (ratings?.imdbVotes && digitalDate && digitalDate > today) {
      ratings.imdbVotes = Math.min(ratings.imdbVotes, 940);
    }
  }
}
