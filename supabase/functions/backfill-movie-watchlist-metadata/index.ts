import { backend } from '../_shared/backend.ts';
import { fillFromEnglish } from '../_shared/fillFromEnglish.ts';
import { later } from '../_shared/later.ts';
import { forMembers } from '../_shared/members.ts';
import { jsonResponse } from '../_shared/responses.ts';
import { CATALOGUE_LANGUAGE, saveNames } from '../_shared/saveNames.ts';
import { fetchTmdb } from '../_shared/tmdb.ts';

const MAX_IDS = 30;
const DAY_MS = 86_400_000;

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

type Film = {
  runtime?: number | null;
  genre_ids?: number[];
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
type StoredFilm = Film & { last_tmdb_sync: string | null };
/** The days on which our lists have a film come out, soonest first. */
type ListedDays = { cinema: string[]; digital: string[] };

/** Whether TMDB need not be asked. What it says a month after the release changes no more. */
function isCurrent({ runtime, genre_ids, release_date, last_tmdb_sync }: StoredFilm): boolean {
  const readAt = Date.parse(last_tmdb_sync ?? '');
  const isComplete = Boolean(runtime && genre_ids?.length && release_date);
  const isSettled = isComplete && readAt > Date.parse(release_date ?? '') + 30 * DAY_MS;
  return isSettled || readAt > Date.now() - DAY_MS;
}

/** Empty for a film that TMDB does not know; null when TMDB failed and may know it next time. */
async function fetchFilm(tmdbId: number): Promise<Film | null> {
  const path = `/movie/${tmdbId}?language=${CATALOGUE_LANGUAGE}`;
  const response = await fetchTmdb(path).catch(() => null);
  if (!response?.ok) return response?.status === 404 ? {} : null;
  const details = await response.json();
  later(fillFromEnglish(path)(details).then(() => saveNames(path, details)));
  return { ...details, genre_ids: details.genres?.map(({ id }: { id: number }) => id) };
}

/**
 * When the film comes out for the member, also after its release was moved or withdrawn. TMDB has the date of the
 * first release anywhere. A later one is from our lists of releases: it stays while they name it and once it has
 * come, else the film's next day in cinemas takes its place.
 */
function releaseDateOf({ release_date: own }: LibraryFilm, film: Film, listed: ListedDays) {
  const { release_date: first } = film;
  if (first === undefined) return own;
  if (!own || own <= (first ?? '')) return first || null;
  const today = new Date().toISOString().slice(0, 10);
  const hasCome = first && own <= today;
  if (hasCome || listed.cinema.includes(own) || listed.digital.includes(own)) return own;
  return listed.cinema.find((day) => day > today) || first || null;
}

async function refresh(row: LibraryFilm, stored: StoredFilm | undefined, listed: ListedDays) {
  const film = stored && isCurrent(stored) ? stored : await fetchFilm(row.tmdb_id);
  if (!film) return {};
  const genres = film.genre_ids?.flatMap((id) => GENRE_NAMES[id] ?? []).join(', ');
  const known = {
    runtime: row.runtime || film.runtime || null,
    genres: row.genres || genres || null,
    release_date: releaseDateOf(row, film, listed),
    poster_path: row.poster_path || film.poster_path || null,
  };
  const changes = Object.entries(known).filter(
    ([column, value]) => value !== row[column as keyof typeof known],
  );
  if (!changes.length) return { unavailable: row.tmdb_id };
  const update = Object.fromEntries(changes);
  await backend.from('watchlist').update(update).eq('id', row.id).throwOnError();
  return { update: { id: row.id, ...update } };
}

const isTmdbId = (id: unknown) => Number.isInteger(id) && Number(id) > 0 && Number(id) < 2 ** 31;

/**
 * Fills in the missing runtime, genres, release date and poster of the caller's own films, and corrects the date
 * when the release was moved.
 */
Deno.serve(
  forMembers(async ({ tmdbIds }, memberId) => {
    if (!Array.isArray(tmdbIds) || tmdbIds.length > MAX_IDS || !tmdbIds.every(isTmdbId)) {
      return jsonResponse({ error: `tmdbIds must be at most ${MAX_IDS} TMDB ids.` }, 400);
    }
    const read = async (table: string, filter = {}) =>
      (await backend.from(table).select().match(filter).in('tmdb_id', tmdbIds).throwOnError()).data;
    const [rows, films, cinema, digital] = await Promise.all([
      read('watchlist', { user_id: memberId, media_type: 'movie' }),
      read('movies'),
      read('theatrical_releases'),
      read('digital_releases'),
    ]);
    const filmById = new Map(films.map((film) => [film.tmdb_id, film]));
    const results = await Promise.all(
      rows.map((row) => {
        const daysIn = (releases: typeof cinema) =>
          releases
            .filter((release) => release.tmdb_id === row.tmdb_id)
            .map((release) => release.release_date)
            .sort();
        const listed = { cinema: daysIn(cinema), digital: daysIn(digital) };
        return refresh(row, filmById.get(row.tmdb_id), listed);
      }),
    );
    return jsonResponse({
      updates: results.flatMap(({ update }) => update ?? []),
      unavailableTmdbIds: results.flatMap(({ unavailable }) => unavailable ?? []),
    });
  }),
);
