import { pause } from '@/core/async/pause';
import { chunk } from '@/core/backend/bulkReads';
import type { CsvRow } from '@/importers/files/csv';
import { laterIso, stampToIso } from '@/importers/files/stamps';
import type { RunOptions } from '@/importers/progress/stageModel';
import type { TitleMatch } from '@/importers/titleMatch';
import { isSaved, type KnownRow, type Library, openLibrary } from '@/importers/writes/library';
import { seenProgress } from '@/importers/writes/progressRules';
import { importingUserId } from '@/importers/writes/requests';
import { writeMovieWatchLogs } from '@/importers/writes/watchLog';
import { isSeen, type LibraryPatch } from '@/tracking/libraryRow';

import { loadMatchCache } from './matchCache';
import { BATCH_PAUSE_MS, BATCH_SIZE, matchFilm } from './matching';
import { releaseYear } from './read/exportRows';
import { normalizeTitle } from './titleKeys';
import type { FilmCounts, TitleCounts } from './types';

export type TvTimeFilm = {
  name: string;
  year: string | null;
  watched: boolean;
  watchedAt: string | null;
};

type MatchedFilm = TvTimeFilm & { match: TitleMatch };

const PLANNED = { status: 'planned', watched_count: 0 } as const;

/** One entry per film. Rows of one name are one film, unless their years differ, as for a remake. */
export function buildMovieList(rows: CsvRow[]): TvTimeFilm[] {
  const films: TvTimeFilm[] = [];
  const byName = new Map<string, TvTimeFilm[]>();
  for (const row of rows) {
    const { movie_name: name, type, created_at: stamp } = row;
    if (!name) continue;
    const year = releaseYear(row);
    const namesakes = byName.get(normalizeTitle(name)) ?? [];
    let film = namesakes.find((other) => !year || !other.year || other.year === year);
    if (!film) {
      film = { name, year, watched: false, watchedAt: null };
      films.push(film);
      byName.set(normalizeTitle(name), [...namesakes, film]);
    }
    film.year ??= year;
    if (type !== 'watch') continue;
    film.watched = true;
    film.watchedAt = laterIso(film.watchedAt, stamp);
  }
  return films;
}

function filmProgress(film: TvTimeFilm, row?: KnownRow): LibraryPatch | null {
  if (row?.status === 'rewatching') return null;
  const isWatched = film.watched || row?.status === 'completed';
  return isWatched ? seenProgress(stampToIso(film.watchedAt), row) : PLANNED;
}

/** Writes one batch and returns the films that are in the library afterwards. */
async function saveFilms(
  library: Library,
  films: MatchedFilm[],
  counts: TitleCounts,
): Promise<MatchedFilm[]> {
  const known: MatchedFilm[] = [];
  const fresh = new Map<number, MatchedFilm>();
  for (const film of films) {
    const { tmdbId } = film.match;
    const earlier = fresh.get(tmdbId);
    if (earlier) counts.skipped += 1;
    if (library.get('movie', tmdbId)) known.push(film);
    else if (!earlier || (film.watched && !earlier.watched)) fresh.set(tmdbId, film);
  }

  const titles = [...known, ...fresh.values()];
  const outcomes = await library.save(
    titles.map((film) => ({
      entry: {
        tmdb_id: film.match.tmdbId,
        media_type: 'movie',
        title: film.match.title,
        poster_path: film.match.posterPath,
        ...film.match.filmFacts,
        ...filmProgress(film),
      },
      update: (row) => library.update(row, (stored) => filmProgress(film, stored)),
    })),
  );
  for (const [index, film] of titles.entries()) {
    const outcome = outcomes[index]!;
    if (outcome === 'refused') counts.notFound.push(film.name);
    else counts[outcome === 'duplicate' ? 'skipped' : outcome] += 1;
  }
  return titles.filter((_, index) => isSaved(outcomes[index]!));
}

/** Adds or updates the export's films, and logs each seen one that has no log entry yet. */
export async function runMovieImport(
  films: TvTimeFilm[],
  { onProgress, shouldCancel }: RunOptions = {},
): Promise<FilmCounts> {
  const unreadable = films.filter(({ watchedAt }) => watchedAt && !stampToIso(watchedAt)).length;
  const counts: FilmCounts = { added: 0, updated: 0, skipped: 0, notFound: [], unreadable };
  const total = films.length;
  if (!total) return counts;
  onProgress?.({ phase: 'movies', done: 0, total });
  const library = await openLibrary(await importingUserId(), 'movie');
  const cache = await loadMatchCache('movie');
  const saved: MatchedFilm[] = [];

  let done = 0;
  for (const batch of chunk(films, BATCH_SIZE)) {
    if (shouldCancel?.()) break;
    const found = await Promise.all(batch.map((film) => matchFilm(cache, film.name, film.year)));
    const matched = batch.flatMap((film, index) => {
      const match = found[index]?.match;
      if (!match) counts.notFound.push(film.name);
      return match ? [{ ...film, match }] : [];
    });
    saved.push(...(await saveFilms(library, matched, counts)));
    done += batch.length;
    onProgress?.({ phase: 'movies', done, total });
    await cache.save();
    await pause(found.some(({ usedNetwork }) => usedNetwork) ? BATCH_PAUSE_MS : 0);
  }
  await cache.save();

  // Of two names for one film, the first is logged: put those with a date in front.
  const datedFirst = [
    ...saved.filter((film) => film.watchedAt),
    ...saved.filter((film) => !film.watchedAt),
  ];
  const watches = datedFirst.flatMap(({ match, watchedAt }) => {
    const row = library.get('movie', match.tmdbId);
    if (!row || !isSeen(row)) return [];
    return {
      row: { ...row, poster_path: row.poster_path ?? match.posterPath },
      watchedAt: stampToIso(watchedAt),
    };
  });
  await writeMovieWatchLogs(library.userId, watches);
  return counts;
}
