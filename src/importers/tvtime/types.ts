import type { EpisodeKey } from '@/catalog/episodeKeys';
import type { MediaType } from '@/core/backend/database';
import type { CsvRow } from '@/importers/files/csv';

export type TvTimeHistoryEntry = {
  /** The key of the show that owns the entry; it may also stand under shorter forms of that name. */
  key: string;
  episodes: Set<EpisodeKey>;
  /** As exported; stamps are compared as texts. */
  lastWatchedAt: string | null;
  tvdbId: number | null;
  /** The member has stopped watching the show. */
  isArchived?: boolean;
};

export type HistoryMap = Map<string, TvTimeHistoryEntry>;

export type TvTimeListItem = {
  mediaType: MediaType;
  tvdbId: number | null;
  title: string | null;
  /** The service's own id, which is in the rows of films too. */
  uuid?: string;
};

export type TvTimeList = {
  name: string;
  description: string | null;
  isPublic: boolean;
  items: TvTimeListItem[];
};

export type TvTimeComment = {
  mediaType: MediaType;
  title: string;
  season: number | null;
  episode: number | null;
  body: string;
  createdAt: string | null;
};

/** Episode watches: `key`, `series_name`, `created_at` and what `episodeOf` reads. */
export type Tracking = { parsed: CsvRow[] };

/** An export of any shape, with rows in the columns of the service's own CSV files. */
export type TvTimeExport = {
  /** `tv_show_name`, `nb_episodes_seen`, `is_followed`. */
  mainRows: CsvRow[] | null;
  mainFileName: string | null;
  historyMap: HistoryMap;
  trackingParsedForLog: Tracking | null;
  /** `movie_name`, `entity_type`, `type`, `created_at`, `release_date`. */
  movieRows: CsvRow[];
  lists: TvTimeList[];
  comments: TvTimeComment[];
};

export type ImportPlan = { showsTotal: number; moviesTotal: number; episodesTotal: number };

/** What became of the shows or films; `notFound` also names those that could not be saved. */
export type TitleCounts = { added: number; updated: number; skipped: number; notFound: string[] };

/** `unreadable` counts the seen films without a date that could be read. */
export type FilmCounts = TitleCounts & { unreadable: number };

/** `unreadable` counts watches left out because their date could not be read. */
export type LogStats = {
  matched: number;
  entries: number;
  inserted: number;
  failed: number;
  unreadable: number;
};

export type ListCounts = {
  listsCreated: number;
  listsReused: number;
  itemsAdded: number;
  itemsSkipped: number;
  notFound: number;
  /** Titles that were refused, also with their whole list. */
  failed: number;
};

export type CommentCounts = { added: number; skipped: number; notFound: number; failed: number };

export type TvTimeImportResult = TitleCounts & {
  logStats: LogStats | null;
  movies: FilmCounts;
  lists: ListCounts;
  comments: CommentCounts;
};
