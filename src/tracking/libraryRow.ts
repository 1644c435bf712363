import type { NewRow, Row, RowPatch } from '@/core/backend/database';
import { timeOrZero } from '@/core/values/calendarDay';

/** One title in a member's library, with all its progress. */
export type LibraryRow = Row<'watchlist'>;

/** Column values that one update of a row writes. */
export type LibraryPatch = RowPatch<'watchlist'>;

/** The columns of a title that is added to a library. */
export type NewLibraryRow = NewRow<'watchlist'>;

/** Whether the member tracks a title. Without a status it is only a favourite. */
export const isTracked = (row: Partial<Pick<LibraryRow, 'status'>> | null | undefined) =>
  Boolean(row?.status);

/** Whether new episodes matter to the member: the title is tracked and not set aside. */
export const isFollowed = (row: Partial<Pick<LibraryRow, 'status'>> | null | undefined) =>
  isTracked(row) && row?.status !== 'on_hold' && row?.status !== 'dropped';

/** Whether a title has been watched to its end. A film that is planned again keeps its count and key. */
export const isSeen = ({ status }: Partial<Pick<LibraryRow, 'status'>>) =>
  status === 'completed' || status === 'rewatching';

export const TV_COLUMNS = [
  'id',
  'tmdb_id',
  'media_type',
  'title',
  'poster_path',
  'status',
  'total_episodes',
  'watched_count',
  'watched_episodes',
  'rewatch_episodes',
  'rewatch_count',
  'last_progress_at',
  'next_air_date',
  'next_season',
  'next_episode',
  'next_episode_name',
  'next_checked_at',
  'next_air_stamp',
  'network',
  'first_air_year',
  'first_air_date',
  'last_air_year',
  'season_count',
  'show_type',
  'original_title',
  'original_language',
  'genres',
  'up_next_season',
  'up_next_episode',
  'up_next_episode_name',
  'up_next_remaining',
  'last_watched_season',
  'last_watched_episode',
  'last_watched_episode_name',
  'last_aired_season',
  'last_aired_episode',
  'last_aired_at',
  'aired_episodes',
  'behind_count',
  'show_status',
  'created_at',
  // Repairs filter on it, so that they never overwrite newer progress.
  'revision',
] as const satisfies (keyof LibraryRow)[];

/** The columns with which every series row is read. */
export const WATCHLIST_TV_COLUMNS = TV_COLUMNS.join(', ');

/** A series row as the screens hold it. They share it, so a change needs a copy. */
export type LibraryTvRow = Readonly<Pick<LibraryRow, (typeof TV_COLUMNS)[number]>>;

export const FILM_COLUMNS = [
  'id',
  'tmdb_id',
  'media_type',
  'title',
  'poster_path',
  'status',
  'total_episodes',
  'watched_count',
  'rewatch_count',
  'last_progress_at',
  'runtime',
  'genres',
  'release_date',
  'is_favorite',
  'created_at',
  'revision',
] as const satisfies (keyof LibraryRow)[];

/** A film row as the library store holds it. Screens share it, so a change needs a copy. */
export type LibraryFilmRow = Readonly<Pick<LibraryRow, (typeof FILM_COLUMNS)[number]>>;

const STORED_COLUMNS = [
  ...new Set([...TV_COLUMNS, ...FILM_COLUMNS, 'user_id', 'changed_at'] as const),
];

/** What the library store needs of a row that this device has written. */
export type StoredRow = Pick<LibraryRow, (typeof STORED_COLUMNS)[number]>;

const isInstant = (column: string) => column.endsWith('_at') || column.endsWith('_stamp');

/** The columns of a stored row that do not follow from the patch just written to it. */
export const columnsBeside = (patch: LibraryPatch) =>
  // The backend formats times in its own way.
  STORED_COLUMNS.filter(
    (column) => patch[column] === undefined || /_(at|stamp|date)$/.test(column),
  ).join();

/**
 * Whether a patch would leave the row as it is. The name of the last aired episode, which no screen reads,
 * goes with its number.
 */
export function holdsPatch(row: Partial<LibraryRow>, patch: LibraryPatch): boolean {
  return (Object.keys(patch) as (keyof LibraryPatch)[]).every((column) => {
    const [stored, value] = [row[column], patch[column]];
    if (column === 'last_aired_episode_name') return true;
    // The backend formats an instant in its own way.
    if (isInstant(column)) return timeOrZero(stored as string) === timeOrZero(value as string);
    return JSON.stringify(stored) === JSON.stringify(value);
  });
}

/**
 * Whether the screen's copy holds progress that the read has not seen, such as a tick just made. The time
 * alone is not enough: an episode can be marked with an earlier date.
 */
export function isAhead(held: LibraryTvRow, read: LibraryTvRow): boolean {
  const isLater = timeOrZero(held.last_progress_at) > timeOrZero(read.last_progress_at);
  return isLater && read.revision <= held.revision;
}

/** What the progress rules read of a row; some screens hold rows with a few columns only. */
export type ProgressRow = Pick<LibraryTvRow, 'media_type'> & {
  [Column in keyof LibraryTvRow]?: LibraryTvRow[Column] | null;
};

export const NO_UP_NEXT = {
  up_next_season: null,
  up_next_episode: null,
  up_next_episode_name: null,
  up_next_remaining: null,
} satisfies LibraryPatch;

/** The maximum of `rewatch_count`. */
export const MAX_REWATCHES = 5;

/** Closes a rewatch pass and counts it. */
export function finishedRewatchUpdate(rewatchCount: unknown, now = new Date()) {
  const passes = Math.max(0, Number(rewatchCount) || 0) + 1;
  return {
    status: 'completed',
    rewatch_count: Math.min(MAX_REWATCHES, passes),
    rewatch_episodes: [],
    ...NO_UP_NEXT,
    last_progress_at: now.toISOString(),
  } satisfies LibraryPatch;
}

/** Clears an up next that has already been watched or will never come. */
export function caughtUpCompletedUpdate() {
  return { status: 'completed', rewatch_episodes: [], ...NO_UP_NEXT } satisfies LibraryPatch;
}
