/*
 * Builds the ratings cache, the shared film table and the CinemaScore grades from the catalogue.
 * The rows have gaps by design: some titles have no cached ratings, one film has nothing but its
 * id, some coming films lack a popularity, and one title's sync has failed. The choices are made
 * first, and the row builders then test each title against them by label or by identity.
 */
import type { Catalogue } from '../catalogue/catalogue.ts';
import type { AnyTitle } from '../catalogue/lists.ts';
import { dateOf } from '../catalogue/lists.ts';
import { hash } from '../catalogue/random.ts';
import { daysAgo } from '../moments.ts';
import type { Rows } from '../rows.ts';

/** Charted, but nobody has looked it up yet. */
const BARE = 'F32';
/**
 * These get no row in the ratings cache, which differs from a row whose scores are null. F31 still
 * has a full row in the film table.
 */
const UNRATED = ['F31', BARE];
/** Older titles whose ratings were never requested, besides the bare film. */
const NEVER_REQUESTED = 9;
/**
 * Taken from the end of the coming films. Setting it to 0 would select all of them, because
 * slice(-0) starts at the beginning.
 */
const WITHOUT_POPULARITY = 4;

/** The film table that all members share, and what outside sites say of titles. */
export function filmRows(catalogue: Catalogue, minaTitles: AnyTitle[]): Rows {
  const { start } = catalogue;
  const synced = daysAgo(start, 1);
  const coming = catalogue.filmsOf('coming').slice(-WITHOUT_POPULARITY);
  // Titles with a mood and those of Mina are kept out, so this choice can't take away their
  // ratings. Sorting by a hash of the id makes the choice independent of the catalogue's order.
  const neverRequested = [...catalogue.filmsOf('older'), ...catalogue.seriesOf('older')]
    .filter((title) => !title.mood && !minaTitles.includes(title))
    .sort((one, other) => hash('asked', one.id) - hash('asked', other.id))
    .slice(0, NEVER_REQUESTED);
  // A title without a date still gets a row: the year of an empty date is 0, which becomes null.
  const rated = [...catalogue.films, ...catalogue.allSeries].filter(
    (title) => !UNRATED.includes(title.label) && !neverRequested.includes(title),
  );
  // Only the status differs for this title; any scores it has are still written.
  const failed = catalogue.byLabel('F34');

  return {
    ratings_cache: rated.map((title) => ({
      tmdb_id: title.id,
      media_type: title.mediaType,
      title: title.name,
      poster_path: title.mediaType === 'tv' ? title.posterPath : null,
      year: Number(dateOf(title).slice(0, 4)) || null,
      release_date: dateOf(title) || null,
      genre_ids: title.genreIds,
      imdb_rating: title.ratings?.imdbRating ?? null,
      imdb_votes: title.ratings?.imdbVotes ?? null,
      rt_critic: title.ratings?.rtCritic ?? null,
      rt_audience: title.ratings?.rtAudience ?? null,
      metacritic: title.ratings?.metacritic ?? null,
      letterboxd: title.ratings?.letterboxd ?? null,
      sync_status: title === failed ? 'failed' : 'ok',
      updated_at: start.toISOString(),
    })),
    movies: catalogue.films.map((film) =>
      film.label === BARE
        ? { tmdb_id: film.id }
        : {
            tmdb_id: film.id,
            title: film.name,
            poster_path: film.posterPath,
            backdrop_path: film.backdropPath,
            overview: film.overview,
            release_date: film.releaseDate,
            runtime: film.runtime,
            genre_ids: film.genreIds,
            popularity: coming.includes(film) ? null : film.popularity,
            vote_average: film.voteAverage,
            imdb_rating: film.ratings?.imdbRating ?? null,
            imdb_votes: film.ratings?.imdbVotes ?? null,
            age_rating: film.certification,
            last_tmdb_sync: synced,
            updated_at: synced,
          },
    ),
    cinemascore_films: [
      ...(['F01', 'F02'] as const).map((label) => {
        // Both films need a release date and ratings in the catalogue, or this throws.
        const film = catalogue.byLabel(label);
        return {
          cinemascore_id: `cs-${film.id}`,
          title: film.name,
          year: Number(film.releaseDate!.slice(0, 4)),
          grade: film.ratings!.cinemascore!,
          tmdb_id: film.id,
        };
      }),
      // Nobody knows which films these are.
      { cinemascore_id: 'cs-1', title: 'The Last Cable', year: null, grade: 'B', tmdb_id: null },
      { cinemascore_id: 'cs-2', title: 'Harvest Moon', year: 2019, grade: 'C+', tmdb_id: null },
    ],
  };
}
