import { episodeKey } from '@/catalog/episodeKeys';
import { titleKey } from '@/catalog/titleKey';
import { chunk } from '@/core/backend/bulkReads';
import type { MediaType } from '@/core/backend/database';
import { bumpEpoch, invalidateAll } from '@/core/loading/epochs';
import { laterIso } from '@/importers/files/stamps';
import type { ImportPhase, PhasedRunOptions } from '@/importers/progress/stageModel';
import { isSaved, type Library, openLibrary, type SaveOutcome } from '@/importers/writes/library';
import {
  type ImportedSeries,
  seenProgress,
  seriesProgress,
} from '@/importers/writes/progressRules';
import { importingUserId, withAccountCheck } from '@/importers/writes/requests';
import { type EpisodeScore, type FilmScore, saveScores, scoreKey } from '@/importers/writes/scores';
import { joinSeries } from '@/importers/writes/series';
import {
  type ImportedWatch,
  writeEpisodeWatchLogs,
  writeMovieWatchLogs,
} from '@/importers/writes/watchLog';
import { isSeen } from '@/tracking/libraryRow';
import { reportWatchLogWritten } from '@/tracking/watchLog/logWrites';

import { countedInSeasons } from './countedInSeasons';
import { latestRatings, type TraktExport } from './parseTraktEntries';

const TRAKT_CHUNK_SIZE = 200;
const SHOWS_AT_ONCE = 16;

const emptyResult = () => ({
  moviesRated: 0,
  showsRated: 0,
  episodesRated: 0,
  replaced: 0,
  moviesWatched: 0,
  showsWatched: 0,
  episodesLogged: 0,
  watchlistAdded: 0,
  failed: 0,
});

export type TraktImportResult = ReturnType<typeof emptyResult>;

type Run = {
  data: TraktExport;
  library: Library;
  result: TraktImportResult;
  titleOf(mediaType: MediaType, tmdbId: number): string;
  tick(units: number): void;
  /** Announces a phase if it has work, and does that in chunks until the run is cancelled. */
  step<Item>(
    phase: ImportPhase,
    items: Item[],
    size: number,
    work: (part: Item[]) => Promise<void>,
  ): Promise<void>;
};

async function importScores({ data, library, result, titleOf, tick, step }: Run): Promise<void> {
  async function save<Score extends FilmScore | EpisodeScore>(
    scores: Score[],
    counterOf: (score: Score) => 'moviesRated' | 'showsRated' | 'episodesRated',
  ) {
    const outcomes = await saveScores(library.userId, scores, { replaceExisting: true });
    for (const [index, outcome] of outcomes.entries()) {
      if (outcome === 'refused') result.failed += 1;
      else result[outcome === 'replaced' ? outcome : counterOf(scores[index]!)] += 1;
    }
  }

  const films = data.movieRatings.map(({ tmdbId, rating }) => ({
    tmdbId,
    title: titleOf('movie', tmdbId),
    posterPath: null,
    score: rating,
  }));
  await step('ratings', films, TRAKT_CHUNK_SIZE, async (part) => {
    await save(part, () => 'moviesRated');
    tick(part.length);
  });

  const series = data.showRatings.map((show) => ({ ...show, season: 0, episode: 0 }));
  const episodes = latestRatings(
    data.episodeRatings.map((entry) => ({ ...entry, tmdbId: entry.showTmdbId })),
    scoreKey,
  );
  const ratings = [...series, ...episodes].map((entry) => ({ ...entry, score: entry.rating }));
  await step('ratings', ratings, TRAKT_CHUNK_SIZE, (part) =>
    save(part, ({ season, episode }) => (season || episode ? 'episodesRated' : 'showsRated')),
  );
  tick(data.showRatings.length + data.episodeRatings.length);
}

function countSaved(
  result: TraktImportResult,
  counter: keyof TraktImportResult,
  outcomes: SaveOutcome[],
): void {
  const saved = outcomes.filter(isSaved).length;
  result[counter] += saved;
  result.failed += outcomes.length - saved;
}

/** A rated film counts as watched. */
async function importFilms({ data, library, result, titleOf, tick, step }: Run): Promise<void> {
  const dates = new Map(data.watchedMovies.map((film) => [film.tmdbId, film.watchedAt]));
  for (const { tmdbId, ratedAt } of data.movieRatings)
    if (!dates.has(tmdbId)) dates.set(tmdbId, ratedAt);
  const films = [...dates].map(([tmdbId, watchedAt]) => ({ tmdbId, watchedAt }));
  const watches: Pick<ImportedWatch, 'row' | 'watchedAt'>[] = [];

  await step('movies', films, TRAKT_CHUNK_SIZE, async (part) => {
    const unseen = part.filter(({ tmdbId }) => {
      const row = library.get('movie', tmdbId);
      return !row || !isSeen(row);
    });
    const outcomes = await library.save(
      unseen.map(({ tmdbId, watchedAt }) => ({
        entry: {
          tmdb_id: tmdbId,
          media_type: 'movie',
          title: titleOf('movie', tmdbId),
          ...seenProgress(watchedAt),
        },
        update: (row) =>
          library.update(row, (stored) =>
            isSeen(stored) ? null : seenProgress(watchedAt, stored),
          ),
      })),
    );
    countSaved(result, 'moviesWatched', outcomes);
    for (const { tmdbId, watchedAt } of part) {
      const row = library.get('movie', tmdbId);
      if (row) watches.push({ row, watchedAt });
    }
    tick(part.length);
  });
  result.failed += (await writeMovieWatchLogs(library.userId, watches)).failed;
}

type Show = { tmdbId: number; series: ImportedSeries; watches: Omit<ImportedWatch, 'row'>[] };

/** Every series with history or ratings. A rated episode counts as watched. */
function gatherShows(data: TraktExport): Show[] {
  const shows = new Map<number, Map<string, Show['watches'][number]>>();
  const rated = data.episodeRatings.map((entry) => ({ ...entry, watchedAt: entry.ratedAt }));
  for (const { showTmdbId, season, episode, watchedAt } of [...data.watchedEpisodes, ...rated]) {
    const watches = shows.get(showTmdbId) ?? new Map<string, Show['watches'][number]>();
    const key = episodeKey(season, episode);
    watches.set(key, {
      season,
      episode,
      watchedAt: laterIso(watches.get(key)?.watchedAt, watchedAt),
    });
    shows.set(showTmdbId, watches);
  }
  for (const { tmdbId } of data.showRatings) if (!shows.has(tmdbId)) shows.set(tmdbId, new Map());

  const metaById = new Map(data.showsMeta.map((meta) => [meta.tmdbId, meta]));
  return [...shows].map(([tmdbId, byKey]) => {
    const meta = metaById.get(tmdbId);
    const watches = [...byKey.values()];
    const latest = watches.reduce<string | null>(
      (time, watch) => laterIso(time, watch.watchedAt),
      null,
    );
    const series = {
      keys: [...byKey.keys()],
      seenCount: meta?.plays ?? 0,
      airedEpisodes: meta?.airedEpisodes,
      lastWatchedAt: latest ?? meta?.lastWatchedAt ?? null,
    };
    return { tmdbId, series, watches };
  });
}

/** A rating alone says nothing about progress. */
const hasProgress = ({ series }: Show) => series.keys.length > 0 || series.seenCount > 0;

async function importShows({ data, library, result, titleOf, tick, step }: Run): Promise<void> {
  const logged: ImportedWatch[] = [];
  await step('history', gatherShows(data), SHOWS_AT_ONCE, async (part) => {
    const shows = part.filter((show) => hasProgress(show) || !library.get('tv', show.tmdbId));
    const outcomes = await library.save(
      shows.map((show) => ({
        entry: {
          tmdb_id: show.tmdbId,
          media_type: 'tv',
          title: titleOf('tv', show.tmdbId),
          ...seriesProgress(show.series),
        },
        update: async (row) => !hasProgress(show) || joinSeries(library, row, show.series),
      })),
    );
    countSaved(result, 'showsWatched', outcomes);
    for (const { tmdbId, watches } of part) {
      const row = library.get('tv', tmdbId);
      if (row) for (const watch of watches) logged.push({ ...watch, row });
    }
    tick(part.length);
  });
  const { inserted, failed } = await writeEpisodeWatchLogs(library.userId, logged);
  result.episodesLogged = inserted;
  result.failed += failed;
}

async function importWatchlist({ data, library, result, titleOf, step }: Run): Promise<void> {
  await step('watchlist', data.watchlist, TRAKT_CHUNK_SIZE, async (part) => {
    // A row without a status is only a favourite.
    const untracked = part.filter(
      ({ mediaType, tmdbId }) => !library.get(mediaType, tmdbId)?.status,
    );
    const status = 'planned';
    const outcomes = await library.save(
      untracked.map(({ mediaType, tmdbId, title }) => ({
        entry: {
          tmdb_id: tmdbId,
          media_type: mediaType,
          title: title ?? titleOf(mediaType, tmdbId),
          status,
        },
        update: (row) => library.update(row, (stored) => (stored.status ? null : { status })),
      })),
    );
    countSaved(result, 'watchlistAdded', outcomes);
  });
}

function titleLookup(data: TraktExport): Run['titleOf'] {
  const titles = new Map<string, string>();
  for (const { tmdbId, title } of [...data.watchedMovies, ...data.movieRatings])
    if (title) titles.set(titleKey('movie', tmdbId), title);
  for (const { tmdbId, title } of data.showsMeta)
    if (title) titles.set(titleKey('tv', tmdbId), title);
  return (mediaType, tmdbId) => titles.get(titleKey(mediaType, tmdbId)) ?? 'Untitled';
}

/**
 * Writes an export's scores, history and watchlist. It reaches "done" after a cancel too. Rejects
 * without a user or when the connection is lost; running it again then adds what is missing.
 */
export async function runTraktImport(
  data: TraktExport,
  options: PhasedRunOptions = {},
): Promise<TraktImportResult> {
  const { onPhase, onProgress, shouldCancel } = withAccountCheck(options);
  const userId = await importingUserId();
  const total = data.stats.totalUnits;
  let done = 0;
  onProgress({ done, total });
  const library = await openLibrary(userId);
  const run: Run = {
    data: await countedInSeasons(data),
    library,
    result: emptyResult(),
    titleOf: titleLookup(data),
    tick(units) {
      done = Math.min(total, done + units);
      onProgress({ done, total });
    },
    async step(phase, items, size, work) {
      if (items.length) onPhase(phase);
      for (const part of chunk(items, size)) if (!shouldCancel()) await work(part);
    },
  };
  try {
    await importScores(run);
    await importFilms(run);
    await importShows(run);
    await importWatchlist(run);
    onPhase('finalize');
  } finally {
    bumpEpoch('watchlist');
    reportWatchLogWritten();
    invalidateAll();
  }
  onPhase('done');
  return run.result;
}
