/*
 * Carries a parsed export through shows, history, films, lists and comments, one after the other.
 * The show phase comes first because its matches build the finder that the history, list and
 * comment phases look shows up with. The results of all phases merge into one object for the
 * caller. The exported function wraps this chain with the account check and announces changed data
 * afterwards, whether the chain succeeded or not.
 */
import { bumpEpoch } from '@/core/loading/epochs';
import type { PhasedRunOptions } from '@/importers/progress/stageModel';
import { withAccountCheck } from '@/importers/writes/requests';
import { reportWatchLogWritten } from '@/tracking/watchLog/logWrites';

import { runCommentImport } from './commentImport';
import { runListImport } from './listImport';
import { buildMovieList, runMovieImport } from './movieImport';
import { isEpisodeWatch } from './read/history';
import { createShowFinder } from './showFinder';
import { runShowImport } from './showImport';
import type { ImportPlan, LogStats, TvTimeExport, TvTimeImportResult } from './types';
import { runWatchLogImport } from './watchLogImport';

type Options = PhasedRunOptions & { onPlan?: (plan: ImportPlan) => void };

async function runPhases(data: TvTimeExport, options: Options): Promise<TvTimeImportResult> {
  const { onPlan, onPhase, onProgress } = options;
  const mainRows = data.mainRows ?? [];
  const tracking = data.trackingParsedForLog;
  const films = buildMovieList(data.movieRows);
  const episodesTotal = tracking?.parsed.filter(isEpisodeWatch).length ?? 0;
  // The totals go out before the first phase, so a caller can size its progress early. Without
  // tracking data the episode total is 0.
  onPlan?.({ showsTotal: mainRows.length, moviesTotal: films.length, episodesTotal });

  onPhase?.('shows');
  const { counts, matches } = await runShowImport(mainRows, data.historyMap, options);
  const shows = await createShowFinder(matches, data.historyMap);
  let logStats: LogStats | null = null;
  // With no parsed rows the history phase is skipped and logStats stays null, which differs from a
  // run that counted nothing.
  if (tracking?.parsed.length) {
    onPhase?.('history');
    onProgress?.({ phase: 'history', done: 0, total: episodesTotal });
    logStats = await runWatchLogImport(tracking, shows, options);
  }
  // Only the announcement depends on the length. The import itself also runs on an empty list, so
  // the result always has its movies part.
  if (films.length) onPhase?.('movies');
  const movies = await runMovieImport(films, options);
  if (data.lists.length) onPhase?.('lists');
  const lists = await runListImport(data.lists, shows);
  if (data.comments.length) onPhase?.('comments');
  const comments = await runCommentImport(data.comments, shows);
  onPhase?.('finalize');
  return { ...counts, logStats, movies, lists, comments };
}

/**
 * Imports an export phase by phase. A cancel stops only the show and film phases. Rejects without a
 * user, when the account changes or when the connection is lost; another run adds what is missing.
 */
export async function runTvTimeImport(
  data: TvTimeExport,
  options: Options = {},
): Promise<TvTimeImportResult> {
  // Spread last, so fields from the account check replace options of the same name.
  const checked = { ...options, ...withAccountCheck(options) };
  // A run that fails has written rows too.
  const result = await runPhases(data, checked).finally(() => {
    bumpEpoch('watchlist');
    reportWatchLogWritten();
  });
  // Reached only on success: a rejected run throws at the await above.
  options.onPhase?.('done');
  return result;
}
