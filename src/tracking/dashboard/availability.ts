import { datePart, utcDate } from '@/core/values/calendarDay';
import { compareDates, compareTexts } from '@/core/values/compareTexts';
import type { LibraryFilmRow, ProgressRow } from '@/tracking/libraryRow';
import { isUpNextReleasedOrUnknown } from '@/tracking/progress/releaseRules';
import { isAtPremiere, isBehindAired, watchedCount } from '@/tracking/rowFields';

import { DASHBOARD_CONFIG } from './dashboardConfig';

/** Why a title is newly available. The badges are English in every locale. */
export type Availability = {
  badge: 'Season Premiere' | 'Episode 1 Available' | 'Digital Release' | 'In Theaters';
  season?: number;
  episode?: number;
  /** Null for a season premiere. */
  dateISO: string | null;
};

export type RowClassification =
  { bucket: 'continue' } | ({ bucket: 'nowAvailable' } & Availability);

type FilmRow = Pick<LibraryFilmRow, 'media_type' | 'status'> &
  Partial<Pick<LibraryFilmRow, 'release_date' | 'created_at'>>;
type Text = string | null | undefined;

const { continueCard, nowAvailable } = DASHBOARD_CONFIG;
const FILM_BADGES = { digital: 'Digital Release', theatrical: 'In Theaters' } as const;

/** The day of a release that has come, unless that was before the title was added. */
function reachedDay(release: Text, addedAt: Text, now: Date): string | null {
  const day = datePart(release);
  if (!day || (nowAvailable.requireAddedBeforeRelease && day < (datePart(addedAt) ?? ''))) {
    return null;
  }
  // Availability goes by the UTC day, not the device's.
  return day <= utcDate(now) ? day : null;
}

function hasUnwatchedReleased(row: ProgressRow, now: Date): boolean {
  return isBehindAired(row) || isUpNextReleasedOrUnknown(row, now);
}

export function classifyTvRow(row: ProgressRow, now = new Date()): RowClassification | null {
  const { status, up_next_season: season } = row;
  if (row.media_type !== 'tv' || !status) return null;
  const isStarted = watchedCount(row) > 0;
  const canBeNew = nowAvailable.tvStatuses.includes(status);

  if (!isStarted && status !== 'watching' && status !== 'rewatching') {
    const dateISO = canBeNew ? reachedDay(row.first_air_date, row.created_at, now) : null;
    if (!dateISO) return null;
    return { bucket: 'nowAvailable', badge: 'Episode 1 Available', season: 1, episode: 1, dateISO };
  }
  if (!hasUnwatchedReleased(row, now)) return null;
  if (isStarted && canBeNew && isAtPremiere(row) && season) {
    return { bucket: 'nowAvailable', badge: 'Season Premiere', season, episode: 1, dateISO: null };
  }
  const canContinue =
    continueCard.mediaTypes.includes('tv') && continueCard.statuses.includes(status);
  return canContinue ? { bucket: 'continue' } : null;
}

export function classifyMovieRow(
  row: FilmRow,
  digitalDate: Text,
  now = new Date(),
): RowClassification | null {
  if (row.media_type !== 'movie' || !nowAvailable.movieStatuses.includes(row.status)) return null;
  const dates = { digital: digitalDate, theatrical: row.release_date };
  for (const source of nowAvailable.movieSources) {
    const dateISO = reachedDay(dates[source], row.created_at, now);
    if (dateISO) return { bucket: 'nowAvailable', badge: FILM_BADGES[source], dateISO };
  }
  return null;
}

type Dated = { title: string | null; dateISO: string | null };

/** Undated entries first, by title; then the newest first. */
export function byDateDesc(one: Dated, other: Dated): number {
  if (one.dateISO && other.dateISO) return compareDates(other.dateISO, one.dateISO);
  if (one.dateISO || other.dateISO) return one.dateISO ? 1 : -1;
  return compareTexts(one.title ?? '', other.title ?? '');
}
