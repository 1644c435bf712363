import type { Translate } from '@/i18n/textKeys';
import type {
  CommentCounts,
  FilmCounts,
  ListCounts,
  TvTimeImportResult,
} from '@/importers/tvtime/types';

/** One line of the summary after a TV Time import. */
export type ImportStatRow = {
  key: string;
  tone: 'added' | 'updated' | 'existing' | 'unmatched' | 'synced' | 'merged' | 'lists' | 'comments';
  value: number;
  title: string;
  description: string;
};

const STATS = 'import.complete.stats';

function addedRow(t: Translate, kind: 'shows' | 'movies', value: number): ImportStatRow {
  return {
    key: `${kind}-added`,
    tone: 'added',
    value,
    title: t(`${STATS}.${kind}Added.title`),
    description: t(`${STATS}.${kind}Added.${value ? 'some' : 'none'}`),
  };
}

function unmatchedRow(t: Translate, key: string, names: string[]): ImportStatRow {
  return {
    key,
    tone: 'unmatched',
    value: names.length,
    title: t(`${STATS}.couldntMatch.title`),
    description: t(`${STATS}.couldntMatch.desc`),
  };
}

/** A row for what went wrong; none when nothing did. */
function failureRow(
  t: Translate,
  section: string,
  failure: 'datesNotSaved' | 'datesUnreadable' | 'notFound' | 'notSaved',
  value = 0,
): ImportStatRow[] {
  if (!value) return [];
  const title = t(`${STATS}.${failure}.title`);
  const description = t(`${STATS}.${failure}.desc`);
  return [{ key: `${section}-${failure}`, tone: 'unmatched', value, title, description }];
}

export function buildShowStats(t: Translate, result?: TvTimeImportResult | null): ImportStatRow[] {
  if (!result) return [];
  const rows: ImportStatRow[] = [
    addedRow(t, 'shows', result.added),
    {
      key: 'shows-upgraded',
      tone: 'updated',
      value: result.updated,
      title: t(`${STATS}.showsUpgraded.title`),
      description: t(`${STATS}.metadataUpgraded`),
    },
    {
      key: 'shows-existing',
      tone: 'existing',
      value: result.skipped,
      title: t(`${STATS}.alreadyExisted.title`),
      description: t(`${STATS}.alreadyExisted.desc`),
    },
    unmatchedRow(t, 'shows-unmatched', result.notFound),
  ];
  if (result.logStats?.entries) {
    rows.push({
      key: 'shows-episodes',
      tone: 'synced',
      value: result.logStats.inserted,
      title: t(`${STATS}.episodeDates.title`),
      description: t(`${STATS}.episodeDates.desc`, { count: result.logStats.matched }),
    });
  }
  return [
    ...rows,
    ...failureRow(t, 'shows', 'datesNotSaved', result.logStats?.failed),
    ...failureRow(t, 'shows', 'datesUnreadable', result.logStats?.unreadable),
  ];
}

export function buildMovieStats(t: Translate, movies?: FilmCounts | null): ImportStatRow[] {
  if (!movies) return [];
  return [
    addedRow(t, 'movies', movies.added),
    {
      key: 'movies-updated',
      tone: 'updated',
      value: movies.updated,
      title: t(`${STATS}.moviesUpdated.title`),
      description: t(`${STATS}.metadataUpgraded`),
    },
    {
      key: 'movies-merged',
      tone: 'merged',
      value: movies.skipped,
      title: t(`${STATS}.merged.title`),
      description: t(`${STATS}.merged.desc`),
    },
    unmatchedRow(t, 'movies-unmatched', movies.notFound),
    ...failureRow(t, 'movies', 'datesUnreadable', movies.unreadable),
  ];
}

export function buildListStats(t: Translate, lists?: ListCounts | null): ImportStatRow[] {
  if (!lists) return [];
  const { listsCreated, listsReused, itemsAdded, failed } = lists;
  if (!(listsCreated || listsReused || itemsAdded || failed)) return [];
  return [
    {
      key: 'lists-created',
      tone: 'lists',
      value: lists.listsCreated,
      title: t(`${STATS}.listsCreated.title`),
      description: lists.listsReused
        ? t(`${STATS}.listsCreated.reused`, { count: lists.listsReused })
        : t(`${STATS}.listsCreated.new`),
    },
    {
      key: 'lists-items',
      tone: 'added',
      value: lists.itemsAdded,
      title: t(`${STATS}.listItems.title`),
      description: lists.itemsSkipped
        ? t(`${STATS}.listItems.skipped`, { count: lists.itemsSkipped })
        : t(`${STATS}.listItems.placed`),
    },
    ...failureRow(t, 'lists', 'notFound', lists.notFound),
    ...failureRow(t, 'lists', 'notSaved', failed),
  ];
}

export function buildCommentStats(t: Translate, comments?: CommentCounts | null): ImportStatRow[] {
  if (!comments || !Object.values(comments).some(Boolean)) return [];
  return [
    {
      key: 'comments-added',
      tone: 'comments',
      value: comments.added,
      title: t(`${STATS}.commentsImported.title`),
      description: t(`${STATS}.commentsImported.desc`),
    },
    ...failureRow(t, 'comments', 'notFound', comments.notFound),
    ...failureRow(t, 'comments', 'notSaved', comments.failed),
  ];
}
