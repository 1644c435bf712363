import { dateOnlyAirStamp } from '@/catalog/airStamps';
import { episodePos } from '@/catalog/episodeKeys';
import { datePart, utcDate } from '@/core/values/calendarDay';
import type { LibraryPatch, ProgressRow } from '@/tracking/libraryRow';
import { isPlaceStillToAir } from '@/tracking/progress/airInstant';
import { keepLastAired } from '@/tracking/progress/airSchedule';
import { shouldReactivateCompleted } from '@/tracking/progress/progressState';
import {
  isSchedulePointerAheadOfUpNext,
  isStoredNextAirReleased,
} from '@/tracking/progress/releaseRules';
import { isWeeklyDropWakeCandidate } from '@/tracking/progress/weeklyDrop';
import {
  hasRecentProgress,
  lastAiredPlace,
  scheduledPlace,
  upNextPlace,
} from '@/tracking/rowFields';
import type { EpisodeFacts } from '@/tracking/showFacts';

import { parkStaleContinueRowPatch } from './repairRules';

/** The dates, both included, within which a release counts as recent. */
export type ReleaseWindow = { start: string; today: string };

const WINDOW_DAYS = 30;

export function recentReleaseWindow(now = new Date()): ReleaseWindow {
  const start = new Date(now);
  start.setDate(start.getDate() - WINDOW_DAYS);
  return { start: utcDate(start), today: utcDate(now) };
}

export function isInWindow(date: string | null | undefined, window: ReleaseWindow): boolean {
  const day = date?.slice(0, 10) ?? '';
  return day >= window.start && day <= window.today;
}

type Numbers = { season?: number | null; episode?: number | null };

/** Whether a stored last aired episode does not fit the next one to air. */
export function isLastAiredStale(last: Numbers, next: Numbers): boolean {
  if (!last.season || !last.episode) return true;
  if (!next.season || !next.episode) return false;
  if (last.season === next.season) return last.episode !== next.episode - 1;
  const isPremiere = last.season === 1 && last.episode === 1;
  return isPremiere && (next.season > 1 || next.episode > 2);
}

/** Whether the stored last aired episode of a listed row should be looked up again. */
export function needsLastAiredRefresh(row: ProgressRow, today: string): boolean {
  const isStale = isLastAiredStale(
    { season: row.last_aired_season, episode: row.last_aired_episode },
    { season: row.next_season, episode: row.next_episode },
  );
  if (isStale) return true;
  const hasNextAired = row.next_air_date != null && row.next_air_date <= today;
  if (hasNextAired && (scheduledPlace(row) ?? 0) > lastAiredPlace(row)) return true;
  if (!row.last_aired_at || row.last_aired_at.slice(0, 10) >= today) return false;
  return lastAiredPlace(row) > 0 && upNextPlace(row) > lastAiredPlace(row);
}

/** The later of two episodes, by date and then by number. */
export function preferEpisode(
  one: EpisodeFacts | null,
  other: EpisodeFacts | null,
): EpisodeFacts | null {
  if (!one || !other) return one ?? other;
  const [date, otherDate] = [datePart(one.air_date) ?? '', datePart(other.air_date) ?? ''];
  if (date !== otherDate) return date > otherDate ? one : other;
  return (other.episode_number ?? 0) > (one.episode_number ?? 0) ? other : one;
}

/** The episode of a series that aired last, as found in the catalogue. */
export type LastAired = {
  last_aired_at: string;
  last_aired_season: number;
  last_aired_episode: number;
  last_aired_episode_name: string | null;
};

/** Whether the schedule shows that the up next is out: it points to a later episode, or its date has come. */
function showsRelease(row: ProgressRow, now: Date): boolean {
  const isDated = scheduledPlace(row) === upNextPlace(row);
  return (
    isSchedulePointerAheadOfUpNext(row) ||
    (isDated && Boolean(row.next_air_date) && isStoredNextAirReleased(row, now))
  );
}

/** Stores the last aired episode; when it has reached the up next, that one counts as released. */
export function buildLastAiredHealPatch(
  row: ProgressRow,
  lastAired: LastAired,
  now = new Date(),
): LibraryPatch {
  const patch: LibraryPatch = { ...lastAired };
  const upNext = upNextPlace(row);
  const reached = episodePos(lastAired.last_aired_season, lastAired.last_aired_episode);
  if (isPlaceStillToAir(row, reached, now)) return {};
  keepLastAired(patch, row, now);
  if (!upNext || reached < upNext) return patch;

  const date = datePart(lastAired.last_aired_at);
  if (date && !showsRelease(row, now)) {
    patch.next_air_date = date;
    patch.next_season = row.up_next_season;
    patch.next_episode = row.up_next_episode;
    patch.next_air_stamp = dateOnlyAirStamp(date);
  }
  const mayWake = hasRecentProgress(row, now) || isWeeklyDropWakeCandidate(row, now);
  const healed = { ...row, ...patch };
  if (mayWake && shouldReactivateCompleted(healed, now)) {
    // An idle row that the next load of Home would park again stays parked.
    const isParkedAgain = parkStaleContinueRowPatch({ ...healed, status: 'watching' }, now);
    if (!isParkedAgain) patch.status = 'watching';
  }
  return patch;
}
