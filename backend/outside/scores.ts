/*
 * Plays three outside services that answer with JSON: one for ratings, two for searches by name.
 * Ratings are looked up by the kind and id in the path, while the searches read the query string
 * and pass their candidates to searchNames with the same list of names. Titles come from the
 * catalogue, and each handler maps them to the field names of its own service.
 */
import { searchNames } from './tmdb/search.ts';
import type { Catalogue } from '../demo/catalogue/catalogue.ts';
import { filimoTitles, filimoUrl } from '../demo/catalogue/filimo.ts';
import { dateOf, type AnyTitle } from '../demo/catalogue/lists.ts';
import { share } from '../demo/catalogue/random.ts';
import { tenths } from '../demo/catalogue/ratings.ts';

/** The source of outside ratings: /movie/<id> or /tv/<id>, 404 for a title without any. */
export function handleRatings(catalogue: Catalogue, path: string): Response {
  const [, kind, id] = /^\/(movie|tv)\/(\d+)$/.exec(path) ?? [];
  const title = kind === 'tv' ? catalogue.series(Number(id)) : catalogue.film(Number(id));
  // A path of the wrong form leaves kind undefined, so it ends in the same 404 as an unknown title
  // or one without ratings.
  const ratings = kind && title?.ratings;
  if (!ratings) return Response.json({ error: 'No ratings' }, { status: 404 });
  // The last score is halved before it goes to tenths: 7.4 becomes 3.7. A missing or zero value is
  // passed on as it is.
  return Response.json({
    imdb_rating: ratings.imdbRating,
    imdb_votes: ratings.imdbVotes,
    rt_critic: ratings.rtCritic,
    rt_audience: ratings.rtAudience,
    metacritic: ratings.metacritic,
    letterboxd: ratings.letterboxd && tenths(ratings.letterboxd / 2),
  });
}

function namesOf(title: AnyTitle): string[] {
  return [title.name, title.originalName, title.nameFa ?? ''];
}

function yearOf(title: AnyTitle): number {
  return Number(dateOf(title).slice(0, 4));
}

/** MyDramaList scores the two dramas that the demo accounts follow. */
export function handleMydramalist(catalogue: Catalogue, url: URL): Response {
  // A search for films finds nothing here; any other type, or none, searches both series.
  const dramas = url.searchParams.get('type') === 'movie' ? [] : (['S28', 'S29'] as const);
  const found = searchNames(
    dramas.map((label) => catalogue.byLabel(label)),
    url.searchParams.get('title') ?? '',
    namesOf,
  );
  return Response.json({
    results: found.map((series) => {
      // The figures rest on a label and the series id, not on the request. A share of 0.5 gives
      // 20000 votes and 46000 watchers.
      const votes = Math.round(9_000 + share('drama', series.id) * 22_000);
      const slug = series.name.toLowerCase().replaceAll(' ', '-');
      return {
        id: series.id,
        slug: `${series.id}-${slug}`,
        title: series.name,
        original_title: series.originalName,
        year: yearOf(series),
        rating: tenths(8.1 + share('score', series.id) * 0.9),
        votes,
        watchers: Math.round(votes * 2.3),
      };
    }),
  });
}

/** Filimo's search. */
export function handleFilimo(catalogue: Catalogue, url: URL): Response {
  // The non-null mark on nameFa below relies on filimoTitles yielding only titles that have a
  // Persian name.
  const found = searchNames(filimoTitles(catalogue), url.searchParams.get('title') ?? '', namesOf);
  return Response.json({
    results: found.map((title) => ({
      title: title.nameFa,
      title_en: title.name,
      type: title.mediaType,
      year: yearOf(title),
      url: filimoUrl(title.nameFa!),
    })),
  });
}
