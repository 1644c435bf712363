import { countWatched } from '@/catalog/episodeKeys';
import { pause } from '@/core/async/pause';
import { chunk } from '@/core/backend/bulkReads';
import type { CsvRow } from '@/importers/files/csv';
import { positiveInt } from '@/importers/files/entries';
import { laterIso, stampToIso } from '@/importers/files/stamps';
import type { RunOptions } from '@/importers/progress/stageModel';
import { type Library, openLibrary } from '@/importers/writes/library';
import { type ImportedSeries, seriesProgress } from '@/importers/writes/progressRules';
import { importingUserId } from '@/importers/writes/requests';
import { joinSeries } from '@/importers/writes/series';

import { createNumberFinder, inLibraryNumbers } from './episodeNumbers';
import { loadMatchCache } from './matchCache';
import { BATCH_PAUSE_MS, BATCH_SIZE, matchShow } from './matching';
import { findHistory } from './read/history';
import type { ShowMatch, ShowMatches } from './showFinder';
import { showKey } from './titleKeys';
import type { HistoryMap, TitleCounts } from './types';

/** One series with the names under which the export lists it. */
type MatchedShow = {
  names: string[];
  match: ShowMatch;
  series: ImportedSeries;
  knownTotal?: number | null;
};

function addUp(first: MatchedShow, second: MatchedShow): MatchedShow {
  const series = {
    keys: [...first.series.keys, ...second.series.keys],
    seenCount: Math.max(first.series.seenCount, second.series.seenCount),
    lastWatchedAt: laterIso(first.series.lastWatchedAt, second.series.lastWatchedAt),
    isStopped: first.series.isStopped && second.series.isStopped,
  };
  return { ...first, names: [...first.names, ...second.names], series };
}

function newRow({ match, series, knownTotal }: MatchedShow) {
  const progress = seriesProgress({ ...series, airedEpisodes: knownTotal });
  return {
    tmdb_id: match.tmdbId,
    media_type: 'tv',
    title: match.title,
    poster_path: match.posterPath,
    ...progress,
    // Whether a new show is finished is for the library's refresh to say.
    status: progress.status === 'completed' ? 'watching' : progress.status,
  } as const;
}

async function saveShows(
  library: Library,
  shows: MatchedShow[],
  counts: TitleCounts,
): Promise<void> {
  const outcomes = await library.save(
    shows.map((show) => ({
      entry: newRow(show),
      update: (row) => joinSeries(library, row, show.series),
    })),
  );
  shows.forEach(({ names }, index) => {
    const added = outcomes[index] === 'added' ? 1 : 0;
    counts.added += added;
    if (outcomes[index] === 'refused') counts.notFound.push(...names);
    else if (outcomes[index] === 'updated') counts.updated += names.length;
    else counts.skipped += names.length - added;
  });
}

/** Adds the export's shows to the library, or joins their episodes with those of existing rows. */
export async function runShowImport(
  mainRows: CsvRow[],
  historyMap: HistoryMap,
  { onProgress, shouldCancel }: RunOptions = {},
): Promise<{ counts: TitleCounts; matches: ShowMatches }> {
  const counts: TitleCounts = { added: 0, updated: 0, skipped: 0, notFound: [] };
  const matches: ShowMatches = new Map();
  const total = mainRows.length;
  if (!total) return { counts, matches };
  onProgress?.({ phase: 'shows', done: 0, total });
  const library = await openLibrary(await importingUserId(), 'tv');
  const cache = await loadMatchCache('tv');
  const listedShows = new Set(mainRows.map((row) => showKey(row.tv_show_name ?? '')));
  const historyOf = (name: string) => findHistory(historyMap, name, listedShows);
  /** The history of a show may stand under another form of its name. */
  function setMatch(name: string, match: ShowMatch | null): void {
    matches.set(showKey(name), match);
    const historyKey = historyOf(name)?.key;
    if (historyKey) matches.set(historyKey, match);
  }
  for (const row of mainRows) setMatch(row.tv_show_name ?? '', null);
  const findNumbers = createNumberFinder();

  async function resolve(row: CsvRow) {
    const name = row.tv_show_name ?? '';
    const history = historyOf(name);
    const series = {
      keys: [...(history?.episodes ?? [])],
      seenCount: positiveInt(row.nb_episodes_seen) ?? 0,
      lastWatchedAt: stampToIso(history?.lastWatchedAt),
      isStopped: row.is_followed === '0' || history?.isArchived,
    };
    const guessedTotal = Math.max(series.seenCount, countWatched(series.keys), 1);
    const tvdbId = history?.tvdbId ?? null;
    const { match, ...found } = await matchShow(cache, name, tvdbId, guessedTotal);
    if (!match) return { name, series, match, ...found };
    const own = library.get('tv', match.tmdbId)?.watched_episodes ?? [];
    const numbers = await findNumbers({ match, tvdbId, keys: series.keys, own });
    if (numbers === 'unknown') return { name, series, match: null, ...found };
    series.keys = inLibraryNumbers(series.keys, numbers);
    return { name, series, match: { ...match, numbers }, ...found };
  }

  let done = 0;
  for (const batch of chunk(mainRows, BATCH_SIZE)) {
    if (shouldCancel?.()) break;
    const resolved = await Promise.all(batch.map(resolve));
    const shows = new Map<number, MatchedShow>();
    for (const { name, match, series, knownTotal } of resolved) {
      if (!match) {
        counts.notFound.push(name);
        continue;
      }
      setMatch(name, match);
      const show = { names: [name], match, series, knownTotal };
      const earlier = shows.get(match.tmdbId);
      shows.set(match.tmdbId, earlier ? addUp(earlier, show) : show);
    }
    await saveShows(library, [...shows.values()], counts);
    done += batch.length;
    onProgress?.({ phase: 'shows', done, total });
    await cache.save();
    await pause(resolved.some(({ usedNetwork }) => usedNetwork) ? BATCH_PAUSE_MS : 0);
  }
  await cache.save();
  return { counts, matches };
}
