import { nextAirCalendarDate, resolveEpisodeAirstamp } from '@/catalog/airStamps';
import { epCode } from '@/catalog/episodeKeys';
import { dateText } from '@/core/values/dateText';
import { localizedAirStampLabel, localizedRelativeDateLabel } from '@/i18n/dateLabels';
import type { Translate } from '@/i18n/textKeys';
import type { ProgressRow } from '@/tracking/libraryRow';
import { lastWatchedEpisode } from '@/tracking/progress/effectiveUpNext';
import { computeUpNextRemaining } from '@/tracking/progress/statusRules';
import { daysSince, rewatchCount, watchedCount } from '@/tracking/rowFields';

/** From this many idle days on, the label counts months. */
const MONTHS_FROM_DAYS = 60;

/** "Caught up Yesterday · ×2 rewatch". */
export function caughtUpLabel(t: Translate, row: ProgressRow, now?: Date): string {
  const count = rewatchCount(row);
  if (!row.last_progress_at) {
    return count > 0
      ? t('watchlist.status.caughtUp.subRewatch', { count })
      : t('watchlist.status.caughtUp.subPlain');
  }
  const when = localizedRelativeDateLabel(t, row.last_progress_at, now);
  return count > 0
    ? t('watchlist.status.caughtUp.subWhenRewatch', { when, count })
    : t('watchlist.status.caughtUp.sub', { when });
}

/** "Completed on Mar 4, 2024 · ×2 rewatch"; null when neither is known. */
export function completedOnLabel(t: Translate, row: ProgressRow): string | null {
  const count = rewatchCount(row);
  if (!row.last_progress_at) {
    return count > 0 ? t('watchlist.status.completed.plainRewatch', { count }) : null;
  }
  const date = dateText(new Date(row.last_progress_at), {
    month: 'short',
    day: 'numeric',
    year: 'numeric',
  });
  return count > 0
    ? t('watchlist.status.completed.subRewatch', { date, count })
    : t('watchlist.status.completed.sub', { date });
}

/** "No activity for 45 days". */
export function inactivityLabel(t: Translate, row: ProgressRow, now?: Date): string {
  const idle = daysSince(row.last_progress_at, now);
  if (idle === null) return t('watchlist.status.paused.label');
  const days = Math.floor(idle);
  return days >= MONTHS_FROM_DAYS
    ? t('watchlist.status.paused.noActivityMonths', { count: Math.floor(days / 30) })
    : t('watchlist.status.paused.noActivityDays', { count: days });
}

/** Where a paused row resumes: "S02E05 +3", "Left off S02E04", "4 of 12 watched". */
export function pausedProgressLabel(t: Translate, row: ProgressRow): string | null {
  const upNext = epCode(row.up_next_season, row.up_next_episode);
  if (upNext) {
    const remaining = computeUpNextRemaining(row.aired_episodes, watchedCount(row), null);
    return remaining ? `${upNext} +${remaining}` : upNext;
  }
  const last = lastWatchedEpisode(row);
  const code = epCode(last?.season, last?.episode);
  if (code) return t('watchlist.status.progress.leftOff', { code });
  const count = watchedCount(row);
  if (count <= 0) return null;
  return (row.aired_episodes ?? 0) > 0
    ? t('watchlist.status.progress.watchedOf', { watched: count, aired: row.aired_episodes ?? 0 })
    : t('watchlist.status.progress.watched', { count });
}

/** "2019 - 2023". */
export function yearsLabel(row: ProgressRow): string | null {
  const { first_air_year: first, last_air_year: last } = row;
  if (!first) return null;
  return last && last !== first ? `${first} - ${last}` : String(first);
}

/** "3 Seasons". */
export function seasonsLabel(t: Translate, row: ProgressRow): string | null {
  if (row.show_type === 'Miniseries') return t('watchlist.status.seasons.mini');
  return row.season_count ? t('watchlist.status.seasons.count', { count: row.season_count }) : null;
}

/** When the next episode airs: "In 3 hours", "Tomorrow"; empty when unknown. */
export function localizedNextAirLabel(t: Translate, row: ProgressRow, now?: Date): string {
  const resolvers = { resolveEpisodeAirstamp, nextAirCalendarDate };
  return localizedAirStampLabel(t, row.next_air_stamp, row.next_air_date, resolvers, now);
}
