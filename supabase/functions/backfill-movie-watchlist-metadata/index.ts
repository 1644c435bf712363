import { backend } from '../_shared/backend.ts';
import { forMembers } from '../_shared/members.ts';
import { jsonResponse } from '../_shared/responses.ts';
import { fetchTmdb } from '../_shared/tmdb.ts';

const MAX_IDS = 30;

/** TMDB's film genres in English, which is what the app's genre filter matches. */
const GENRE_NAMES: Record<number, string> = {
  12: 'Adventure',
  14: 'Fantasy',
  16: 'Animation',
  18: 'Drama',
  27: 'Horror',
  28: 'Action',
  35: 'Comedy',
  36: 'History',
  37: 'Western',
  53: 'Thriller',
  80: 'Crime',
  99: 'Documentary',
  878: 'Science Fiction',
  9648: 'Mystery',
  10402: 'Music',
  10749: 'Romance',
  10751: 'Family',
  10752: 'War',
  10770: 'TV Movie',
};

type Metadata = {
  runtime?: number;
  genres?: string;
  release_date?: string;
  poster_path?: string;
};
type Film = {
  runtime?: number | null;
  genre_ids?: number[] | null;
  release_date?: string | null;
  poster_path?: string | null;
};
type LibraryFilm = {
  id: string;
  tmdb_id: number;
  runtime: number | null;
  genres: string | null;
  release_date: string | null;
  poster_path: string | null;
};

const isComplete = (film: Partial<LibraryFilm>) =>
  Boolean(film.runtime && film.genres && film.release_date);

/** What the film knows and the row lacks. */
function missingFrom(row: LibraryFilm, film: Film | undefined): Metadata {
  const genres = film?.genre_ids?.flatMap((id) => GENRE_NAMES[id] ?? []).join(', ');
  return {
    ...(!row.runtime && film?.runtime ? { runtime: film.runtime } : {}),
    ...(!row.genres && genres ? { genres } : {}),
    ...(!row.release_date && film?.release_date ? { release_date: film.release_date } : {}),
    ...(!row.poster_path && film?.poster_path ? { poster_path: film.poster_path } : {}),
  };
}

/** Empty for a film that TMDB does not know; null when TMDB failed and may know it next time. */
async function fetchFilm(tmdbId: number): Promise<Film | null> {
  const response = await fetchTmdb(`/movie/${tmdbId}`).catch(() => null);
  if (!response?.ok) return response?.status === 404 ? {} : null;
  const details = (await response.json()) as Film & { genres?: { id: number }[] };
  return { ...details, genre_ids: details.genres?.map(({ id }) => id) };
}

async function fill(row: LibraryFilm, stored: Film | undefined) {
  const known = missingFrom(row, stored);
  const fetched = isComplete({ ...row, ...known }) ? {} : await fetchFilm(row.tmdb_id);
  const found = { ...missingFrom(row, fetched ?? {}), ...known };
  if (!Object.keys(found).length) return { unavailable: fetched && row.tmdb_id };
  await backend.from('watchlist').update(found).eq('id', row.id).throwOnError();
  return { update: { id: row.id, ...found } };
}

const isTmdbId = (id: unknown) => Number.isInteger(id) && Number(id) > 0 && Number(id) < 2 ** 31;

/** Fills in the missing runtime, genres and release date of the caller's own films, and with them a missing poster. */
Deno.serve(
  forMembers(async ({ tmdbIds }, memberId) => {
    if (!Array.isArray(tmdbIds) || tmdbIds.length > MAX_IDS || !tmdbIds.every(isTmdbId)) {
      return jsonResponse({ error: `tmdbIds must be at most ${MAX_IDS} TMDB ids.` }, 400);
    }
    const [{ data: rows }, { data: films }] = await Promise.all([
      backend
        .from('watchlist')
        .select('id, tmdb_id, runtime, genres, release_date, poster_path')
        .match({ user_id: memberId, media_type: 'movie' })
        .in('tmdb_id', tmdbIds)
        .throwOnError(),
      backend
        .from('movies')
        .select('tmdb_id, runtime, genre_ids, release_date, poster_path')
        .in('tmdb_id', tmdbIds)
        .throwOnError(),
    ]);
    const filmById = new Map(films.map((film) => [film.tmdb_id, film]));
    const results = await Promise.all(
      rows.filter((row) => !isComplete(row)).map((row) => fill(row, filmById.get(row.tmdb_id))),
    );
    return jsonResponse({
      updates: results.flatMap(({ update }) => update ?? []),
      unavailableTmdbIds: results.flatMap(({ unavailable }) => unavailable ?? []),
    });
  }),
);
