import type { MediaType } from '@/core/backend/database';
import { localToday } from '@/core/values/calendarDay';
import { clamp } from '@/core/values/clamp';
import { randomId } from '@/core/values/randomId';

import { hoursFromWatchLogRow } from './counting';
import { activityOfWeek, mondayOf, weekdayOf } from './goalProgress';
import {
  getSpecificShowList,
  isAllowedBy,
  isInEpisodeRange,
  normalizeSpecificShowEntry,
  perShowFields,
  rangeTargets,
  rowMatchesTitles,
  specificShowUsesPerShowTargets,
  sumShowProgress,
  titleIds,
} from './goalTitles';
import type { ManualProgress, WeeklyGoal } from './goalTypes';

/** Progress that is not in the watch log. */
export type WatchEvent = {
  mediaType?: MediaType;
  tmdbId?: number | null;
  title?: string | null;
  season?: number | null;
  episode?: number | null;
  amount?: number | null;
  /** Below 0 takes progress back. */
  direction?: number;
  subGoalId?: string | null;
  hoursHint?: number | null;
  /** Counts it even if the goal names other titles of its kind. */
  force?: boolean;
};

function changedFields(goal: WeeklyGoal, event: WatchEvent, step: number) {
  const { mediaType = 'tv', subGoalId, hoursHint, force = false } = event;
  const isFilm = mediaType === 'movie';
  const watched = { tmdb_id: event.tmdbId, title: event.title };
  const hourStep =
    hoursHint == null
      ? step * hoursFromWatchLogRow({ media_type: mediaType, minutes: null })
      : Math.sign(step) * Math.abs(hoursHint);
  const moved = (by: number, limit = goal.target) => ({
    current: clamp(goal.current + by, 0, limit),
  });

  switch (goal.type) {
    case 'episodes':
      return isFilm ? null : moved(step);
    case 'movies':
      return isFilm ? moved(step) : null;
    case 'watch_time':
      return moved(hourStep);
    case 'specific_movie':
      return isFilm && (force || isAllowedBy(watched, titleIds(goal.movies, goal.movie)))
        ? moved(step)
        : null;
    case 'specific_show': {
      if (isFilm || (!force && !isAllowedBy(watched, titleIds(goal.shows, goal.show)))) return null;
      if (!specificShowUsesPerShowTargets(goal)) {
        const hasPlace = event.season != null && event.episode != null;
        if (!force && hasPlace && !isInEpisodeRange(event, goal.from, goal.to)) return null;
        const targets = rangeTargets(goal);
        return { ...targets, ...moved(step, targets.target) };
      }
      const shows = getSpecificShowList(goal).map((entry) => {
        const show = normalizeSpecificShowEntry(entry);
        if (!rowMatchesTitles(watched, titleIds([show]))) return show;
        return { ...show, current: clamp(show.current + step, 0, show.episodeTarget) };
      });
      return { ...perShowFields(shows), current: sumShowProgress(shows) };
    }
    case 'mixed': {
      const countsAsFilm = isFilm && (force || isAllowedBy(watched, titleIds(goal.mixedMovies)));
      const steps = new Map(
        Object.entries(
          subGoalId
            ? { [subGoalId]: step }
            : { movies: countsAsFilm ? step : 0, episodes: isFilm ? 0 : step, hours: hourStep },
        ),
      );
      const subGoals = goal.subGoals?.map((part) => {
        const by = steps.get(part.id);
        return by ? { ...part, current: clamp(part.current + by, 0, part.target) } : part;
      });
      return subGoals ? { subGoals } : null;
    }
    default:
      return null;
  }
}

/** What an event really changed, after clamping. */
function changeBetween(before: WeeklyGoal, after: WeeklyGoal, day: string): ManualProgress {
  const charted = after.current - before.current;
  const change: ManualProgress = { current: 0, subGoals: {}, shows: {}, day, charted };
  if (after.type === 'mixed') {
    after.subGoals?.forEach(({ id, current }, index) => {
      const by = current - (before.subGoals?.[index]?.current ?? 0);
      change.subGoals[id] = by;
      if (id !== 'hours') change.charted += by;
    });
  } else if (after.type === 'specific_show' && specificShowUsesPerShowTargets(after)) {
    after.shows?.forEach(({ tmdb_id, current = 0 }, index) => {
      change.shows[String(tmdb_id)] = current - (getSpecificShowList(before)[index]?.current ?? 0);
    });
  } else {
    change.current = charted;
  }
  return change;
}

/** The goal moved by the event; null when the event does not apply to it. */
export function withWatchEvent(goal: WeeklyGoal, event: WatchEvent, now: Date): WeeklyGoal | null {
  const step = Math.abs(event.amount ?? 1) * ((event.direction ?? 1) < 0 ? -1 : 1);
  const fields = changedFields(goal, event, step);
  if (!fields) return null;
  const dailyActivity = activityOfWeek(goal, now).map((value, day) =>
    day === weekdayOf(now) ? value + Math.max(0, step) : value,
  );
  const moved = { ...goal, ...fields, dailyActivity, activityFrom: mondayOf(now) };
  const manual = { ...goal.manual, [randomId()]: changeBetween(goal, moved, localToday(now)) };
  return { ...moved, manual };
}
