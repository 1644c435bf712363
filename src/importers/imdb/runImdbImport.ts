import { pause } from '@/core/async/pause';
import { chunk } from '@/core/backend/bulkReads';
import { supabase } from '@/core/backend/supabase';
import type { RunOptions } from '@/importers/progress/stageModel';
import type { TitleMatch } from '@/importers/titleMatch';
import { isSaved, type KnownRow, type Library, openLibrary } from '@/importers/writes/library';
import { createImportedList, openList, readLists } from '@/importers/writes/lists';
import { DEFAULT_PROGRESS_AT, seenProgress } from '@/importers/writes/progressRules';
import {
  importingUserId,
  isRefusal,
  NEW_ROWS,
  requireRows,
  sendImport,
  withAccountCheck,
  writeInChunks,
} from '@/importers/writes/requests';
import { type EpisodeScore, type FilmScore, saveScores } from '@/importers/writes/scores';
import { seenCounts } from '@/importers/writes/series';
import { isSeen, type LibraryPatch } from '@/tracking/libraryRow';

import { resolveImdbItem } from './matching';
import type { ImdbCsvItem } from './parseImdbCsv';

const IMDB_BATCH_SIZE = 12;
const IMDB_BATCH_PAUSE_MS = 60;

export type ImdbRatingsImportResult = {
  total: number;
  matched: number;
  moviesRated: number;
  seriesRated: number;
  episodesRated: number;
  replaced: number;
  keptExisting: number;
  watchedAdded: number;
  /** Titles and episodes of which something was refused. */
  failed: number;
  unreadableDates: number;
  notFound: string[];
};

export type ImdbListImportResult = {
  listId: string | null;
  listName: string;
  total: number;
  matched: number;
  /** How many titles the list has now. */
  listSize: number;
  itemsAdded: number;
  itemsSkipped: number;
  failed: number;
  notFound: string[];
};

/** Hands the items to `work` in batches; it tells whether the catalogue deserves a pause. */
async function walk(
  items: ImdbCsvItem[],
  { onProgress, shouldCancel }: RunOptions,
  work: (batch: ImdbCsvItem[]) => Promise<boolean>,
): Promise<void> {
  const total = items.length;
  let done = 0;
  onProgress?.({ done, total });
  for (const batch of chunk(items, IMDB_BATCH_SIZE)) {
    if (shouldCancel?.()) return;
    const needsPause = await work(batch);
    done += batch.length;
    onProgress?.({ done, total });
    await pause(needsPause ? IMDB_BATCH_PAUSE_MS : 0);
  }
}

type Rated = {
  score: FilmScore | EpisodeScore;
  counter: 'moviesRated' | 'seriesRated' | 'episodesRated';
  /** The film or series that the score marks as seen. */
  seen?: SeenTitle;
};

type SeenTitle = TitleMatch & { date: string | null };

async function resolveRated(item: ImdbCsvItem): Promise<Rated | null> {
  const score = item.yourRating ?? 0;
  const match = await resolveImdbItem(item);
  if (!match) return null;
  if ('episode' in match) return { score: { ...match, score }, counter: 'episodesRated' };
  const seen = { ...match, date: item.ratedAt ?? item.addedAt };
  return match.mediaType === 'movie'
    ? { score: { ...match, score }, counter: 'moviesRated', seen }
    : {
        score: { tmdbId: match.tmdbId, season: 0, episode: 0, score },
        counter: 'seriesRated',
        seen,
      };
}

/** A score says nothing about how far a series in progress has been watched. */
function keepsProgress(row: KnownRow): boolean {
  const hasEpisodes = row.watched_count > 0 || row.watched_episodes.length > 0;
  return isSeen(row) || (row.media_type === 'tv' && hasEpisodes);
}

/** The ids of the films in the member's history. */
async function readHistory(userId: string): Promise<Set<number>> {
  const films = { user_id: userId, media_type: 'movie' } as const;
  const steps = { ...films, type: 'marked_watched' };
  const rows = await Promise.all([
    requireRows(() => supabase.from('watch_log').select('tmdb_id').match(films).order('id')),
    requireRows(() => supabase.from('user_activity').select('tmdb_id').match(steps).order('id')),
  ]);
  return new Set(rows.flat().map(({ tmdb_id }) => tmdb_id));
}

/**
 * IMDb exports no watches, so a film that the member's history lacks gets an entry in the journal. Films that were in
 * the library before are checked too: an earlier run may have ended before their entry. Returns those refused.
 */
function addToHistory(library: Library, history: Set<number>, films: SeenTitle[]) {
  // IMDb can have two entries for one film.
  const missing = films.filter(({ tmdbId }) => !history.has(tmdbId) && history.add(tmdbId));
  return writeInChunks(missing, IMDB_BATCH_SIZE, (part) => {
    const entries = part.map(({ tmdbId, title, posterPath, date }) => {
      const { id } = library.get('movie', tmdbId)!;
      return {
        // With the id of the library row, two devices that import at once add one entry.
        id,
        user_id: library.userId,
        type: 'marked_watched',
        tmdb_id: tmdbId,
        media_type: 'movie' as const,
        title,
        poster_path: posterPath,
        watchlist_id: id,
        created_at: date ?? DEFAULT_PROGRESS_AT,
      };
    });
    return sendImport(supabase.from('user_activity').upsert(entries, NEW_ROWS));
  });
}

/** Completes the titles in the library. Returns how many are new there, and those refused. */
async function markWatched(library: Library, history: Set<number>, titles: SeenTitle[]) {
  const counts = new Map<SeenTitle, LibraryPatch>();
  await Promise.all(
    titles.map(async (title) => {
      const row = library.get(title.mediaType, title.tmdbId);
      if (title.mediaType === 'tv' && !(row && keepsProgress(row)))
        counts.set(title, await seenCounts(title.tmdbId));
    }),
  );
  const seen = (title: SeenTitle, row?: KnownRow) => ({
    ...seenProgress(title.date, row),
    ...counts.get(title),
  });

  const outcomes = await library.save(
    titles.map((title) => ({
      entry: {
        tmdb_id: title.tmdbId,
        media_type: title.mediaType,
        title: title.title,
        poster_path: title.posterPath,
        ...title.filmFacts,
        ...seen(title),
      },
      update: (row) =>
        library.update(row, (stored) => (keepsProgress(stored) ? null : seen(title, stored))),
    })),
  );
  const refused = titles.filter((_, index) => !isSaved(outcomes[index]!));
  const films = titles.filter((title) => title.mediaType === 'movie' && !refused.includes(title));
  return {
    added: outcomes.filter((outcome) => outcome === 'added').length,
    refused: [...refused, ...(await addToHistory(library, history, films))],
  };
}

/** Saves the user's IMDb scores as their own, and marks the rated films and series as seen. */
export async function runImdbRatingsImport(
  items: ImdbCsvItem[],
  { replaceExisting = false, ...options }: RunOptions & { replaceExisting?: boolean } = {},
): Promise<ImdbRatingsImportResult> {
  const result: ImdbRatingsImportResult = {
    total: items.length,
    matched: 0,
    moviesRated: 0,
    seriesRated: 0,
    episodesRated: 0,
    replaced: 0,
    keptExisting: 0,
    watchedAdded: 0,
    failed: 0,
    unreadableDates: items.filter((item) => item.watched && item.isRatedAtUnreadable).length,
    notFound: [],
  };
  if (!items.length) return result;
  const callbacks = withAccountCheck(options);
  const userId = await importingUserId();
  const [library, history] = await Promise.all([openLibrary(userId), readHistory(userId)]);

  await walk(items, callbacks, async (batch) => {
    const ratedItems = batch.filter((item) => item.watched);
    if (!ratedItems.length) return false;
    const resolved = await Promise.all(ratedItems.map(resolveRated));
    result.notFound.push(
      ...ratedItems.filter((_, index) => !resolved[index]).map((item) => item.title),
    );
    const matched = resolved.filter((rated) => rated !== null);
    result.matched += matched.length;

    const scores = matched.map(({ score }) => score);
    const outcomes = await saveScores(userId, scores, { replaceExisting });
    for (const [index, outcome] of outcomes.entries()) {
      if (outcome === 'added') result[matched[index]!.counter] += 1;
      else if (outcome === 'replaced') result.replaced += 1;
      else if (outcome === 'kept') result.keptExisting += 1;
    }
    const seen = await markWatched(
      library,
      history,
      matched.flatMap((rated) => rated.seen ?? []),
    );
    result.watchedAdded += seen.added;
    result.failed += matched.filter(
      ({ seen: title }, index) =>
        outcomes[index] === 'refused' || (title && seen.refused.includes(title)),
    ).length;
    return true;
  });
  return result;
}

const sameListName = (one: string, other: string) =>
  one.trim().toLowerCase() === other.trim().toLowerCase();

async function findOrCreateList(userId: string, name: string) {
  const existing = (await readLists(userId)).find((list) => sameListName(list.name, name));
  if (existing) return existing;
  const created = await createImportedList({
    user_id: userId,
    name,
    description: 'Imported from IMDb',
    is_public: false,
  });
  if (isRefusal(created)) throw new Error(created.message || "Couldn't create the list.");
  return created;
}

/** Puts the films and series into the user's list of that name, which is created if necessary. */
export async function runImdbListImport(
  items: ImdbCsvItem[],
  { listName = '', ...options }: RunOptions & { listName?: string } = {},
): Promise<ImdbListImportResult> {
  const name = listName.trim() || 'IMDb List';
  const titles = items.filter((item) => item.kind !== 'episode');
  const result: ImdbListImportResult = {
    listId: null,
    listName: name,
    total: titles.length,
    matched: 0,
    listSize: 0,
    itemsAdded: 0,
    itemsSkipped: 0,
    failed: 0,
    notFound: [],
  };
  if (!titles.length) return result;
  const callbacks = withAccountCheck(options);
  const list = await findOrCreateList(await importingUserId(), name);
  const addTitles = await openList(list.id);

  await walk(titles, callbacks, async (batch) => {
    const resolved = await Promise.all(batch.map(resolveImdbItem));
    result.notFound.push(...batch.filter((_, index) => !resolved[index]).map((item) => item.title));
    const matches = resolved.flatMap((match) => (match && !('episode' in match) ? match : []));
    const { added, failed, size } = await addTitles(matches);
    result.matched += matches.length;
    result.listSize = size;
    result.itemsAdded += added;
    result.itemsSkipped += matches.length - added - failed;
    result.failed += failed;
    return matches.length > 0;
  });
  return { ...result, listId: list.id, listName: list.name };
}
