import type { Catalogue } from './catalogue.ts';
import { dayOf, isoDay } from './days.ts';
import { share } from './random.ts';
import type { Film, MediaType, Person, Series } from './types.ts';

export type AnyTitle = Film | Series;

export function dateOf(title: AnyTitle): string {
  return (title.mediaType === 'movie' ? title.releaseDate : title.firstAirDate) ?? '';
}

export function titlesOf(catalogue: Catalogue, mediaType: MediaType): AnyTitle[] {
  return mediaType === 'movie' ? catalogue.films : catalogue.allSeries;
}

export function byPopularity(a: { popularity: number }, b: { popularity: number }): number {
  return b.popularity - a.popularity;
}

export const LIST_NAMES = ['popular', 'top_rated', 'upcoming', 'now_playing'] as const;
export type ListName = (typeof LIST_NAMES)[number];

/** TMDB's named lists, whole; the last two hold films only. */
export function namedList(
  catalogue: Catalogue,
  mediaType: MediaType,
  list: ListName,
  now: Date,
): AnyTitle[] {
  const today = dayOf(now);
  const releasedWithin = (from: number, to: number) =>
    catalogue.films.filter((film) => {
      const date = film.releaseDate;
      return date !== null && date >= isoDay(today + from) && date <= isoDay(today + to);
    });
  switch (list) {
    case 'popular':
      return titlesOf(catalogue, mediaType).toSorted(byPopularity);
    case 'top_rated':
      return titlesOf(catalogue, mediaType)
        .filter((title) => title.voteCount >= 200)
        .toSorted((a, b) => b.voteAverage - a.voteAverage || byPopularity(a, b));
    case 'now_playing':
      return releasedWithin(-140, 0).toSorted(byPopularity);
    case 'upcoming':
      // As at TMDB, whatever opened lately follows the films to come.
      return [
        ...releasedWithin(1, 120).toSorted((a, b) => dateOf(a).localeCompare(dateOf(b))),
        ...releasedWithin(-80, 0).toSorted((a, b) => dateOf(b).localeCompare(dateOf(a))),
      ];
  }
}

export type Window = 'day' | 'week';

/** What is popular on every day is no trend. */
function trendOf(entry: { id: number; popularity: number }, window: Window): number {
  return (entry.popularity > 100 ? 0 : entry.popularity) + 45 * share('trend', window, entry.id);
}

export function trendingTitles(
  catalogue: Catalogue,
  mediaType: MediaType | 'all',
  window: Window,
): AnyTitle[] {
  const titles =
    mediaType === 'all'
      ? [...catalogue.films, ...catalogue.allSeries]
      : titlesOf(catalogue, mediaType);
  return titles.toSorted((a, b) => trendOf(b, window) - trendOf(a, window));
}

export function trendingPeople(catalogue: Catalogue, window: Window): Person[] {
  return popularPeople(catalogue).toSorted((a, b) => trendOf(b, window) - trendOf(a, window));
}

/** Led by some whose titles hardly anybody has rated, as on TMDB. */
export function popularPeople(catalogue: Catalogue): Person[] {
  const strangers = catalogue.people.filter(({ label }) => STRANGERS.includes(label));
  const known = catalogue.people.filter((person) => person.known);
  return [...strangers, ...known.toSorted(byPopularity)];
}

const STRANGERS = ['P130', 'P217', 'P220'];

/** Twelve others of the same kind, those with the most genres in common first. */
export function recommendationsFor(catalogue: Catalogue, title: AnyTitle): AnyTitle[] {
  const closeness = (other: AnyTitle) =>
    other.genres.filter((genre) => title.genres.includes(genre)).length +
    share('close', title.id, other.id);
  return titlesOf(catalogue, title.mediaType)
    .filter((other) => other.id !== title.id && other.posterPath && dateOf(other))
    .map((other) => ({ other, closeness: closeness(other) }))
    .toSorted((a, b) => b.closeness - a.closeness)
    .slice(0, 12)
    .map(({ other }) => other);
}
