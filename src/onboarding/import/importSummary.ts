import type { TvTimeImportResult } from '@/importers/tvtime/types';

export type OnboardingImportSummary = ReturnType<typeof summarizeImport>;

/** The figures that the first run shows of an import. */
export function summarizeImport({
  movies,
  lists,
  comments,
  logStats,
  ...shows
}: TvTimeImportResult) {
  return {
    tvShows: shows.added + shows.updated,
    movies: movies.added + movies.updated,
    episodeDates: logStats?.inserted ?? 0,
    lists: lists.listsCreated + lists.listsReused,
    comments: comments.added,
    notMatched: shows.notFound.length + movies.notFound.length + lists.notFound + comments.notFound,
    skipped: shows.skipped + movies.skipped,
  };
}
