import { type EpisodePosition, parseEpisodeKey } from '@/catalog/episodeKeys';
import { daysUntil } from '@/core/values/calendarDay';
import type { LibraryRow } from '@/tracking/libraryRow';
import type { WatchLogRow } from '@/tracking/watchLog/watchLog';

import { emptyWeek, mondayOf, weekdayOf } from './goalProgress';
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

/** A log row. Columns that the goal's type is not counted by may be missing: see `COLUMNS`. */
export type CountedWatch = Pick<
  WatchLogRow,
  'tmdb_id' | 'media_type' | 'title' | 'season' | 'episode' | 'watched_at' | 'minutes'
>;

/** What a goal is counted from. */
export type GoalSources = {
  log: CountedWatch[];
  /** The library rows of a goal that counts a range. */
  series?: Pick<LibraryRow, 'tmdb_id' | 'title' | 'watched_episodes'>[];
  /** The series completed since a mixed goal began; null when they could not be read. */
  finished?: Pick<LibraryRow, 'tmdb_id' | 'title'>[] | null;
};

type Count = { fields: Partial<WeeklyGoal>; charted: CountedWatch[] };

/** Estimated when the length is unknown. */
export function hoursFromWatchLogRow(row: Pick<CountedWatch, 'media_type' | 'minutes'>): number {
  if (row.minutes && row.minutes > 0) return row.minutes / 60;
  return row.media_type === 'movie' ? 1.9 : 0.7;
}

function parseWatchedEpisodeKeys(keys: (string | EpisodePosition)[] | null): EpisodePosition[] {
  return (keys ?? []).flatMap((key) => {
    if (typeof key !== 'object' || !key) return parseEpisodeKey(key) ?? [];
    const point = { season: Number(key.season), episode: Number(key.episode) };
    return Number.isFinite(point.season + point.episode) ? point : [];
  });
}

const isFilm = (row: CountedWatch) => row.media_type === 'movie';
const isEpisode = (row: CountedWatch) => !isFilm(row) && (row.season ?? row.episode) !== null;
const keyOf = (row: Pick<CountedWatch, 'tmdb_id' | 'season' | 'episode'>) =>
  `${row.tmdb_id}:${row.season}:${row.episode}`;
const sumHours = (rows: CountedWatch[]) =>
  rows.reduce((sum, row) => sum + hoursFromWatchLogRow(row), 0);

/** The first watch of each episode or film that is not in `seen`, which it adds to. */
function distinct(rows: CountedWatch[], seen = new Set<string>()): CountedWatch[] {
  return rows.filter((row) => !seen.has(keyOf(row)) && seen.add(keyOf(row)));
}

function capped(count: number, target: number): number {
  // Ten times 0.7 hours must make 7, not 6.999….
  const exact = Math.round(count * 1e6) / 1e6;
  return target > 0 ? Math.min(exact, target) : exact;
}

const manualChanges = ({ manual }: WeeklyGoal) => Object.values(manual ?? {});

const sumByHand = (goal: WeeklyGoal, amountOf: (change: ManualProgress) => number | undefined) =>
  manualChanges(goal).reduce((sum, change) => sum + (amountOf(change) ?? 0), 0);

function countTotal(goal: WeeklyGoal, charted: CountedWatch[], total = charted.length): Count {
  const byHand = sumByHand(goal, ({ current }) => current);
  return { charted, fields: { current: capped(total + byHand, goal.target) } };
}

function countPerShow(goal: WeeklyGoal, { log }: GoalSources): Count {
  const charted: CountedWatch[] = [];
  const shows = getSpecificShowList(goal).map((entry) => {
    const show = normalizeSpecificShowEntry(entry);
    const sets = titleIds([show]);
    const episodes = distinct(log.filter((row) => isEpisode(row) && rowMatchesTitles(row, sets)));
    charted.push(...episodes);
    const byHand = sumByHand(goal, ({ shows }) => shows[String(show.tmdb_id)]);
    return { ...show, current: capped(episodes.length + byHand, show.episodeTarget) };
  });
  return { charted, fields: { ...perShowFields(shows), current: sumShowProgress(shows) } };
}

function countRange(goal: WeeklyGoal, { log, series = [] }: GoalSources): Count {
  const sets = titleIds(goal.shows, goal.show);
  const seen = new Set<string>();
  for (const row of series.filter((one) => rowMatchesTitles(one, sets))) {
    for (const point of parseWatchedEpisodeKeys(row.watched_episodes)) {
      if (isInEpisodeRange(point, goal.from, goal.to)) seen.add(keyOf({ ...row, ...point }));
    }
  }
  const inRange = log.filter(
    (row) =>
      !isFilm(row) && rowMatchesTitles(row, sets) && isInEpisodeRange(row, goal.from, goal.to),
  );
  const charted = distinct(inRange, seen);
  const targets = rangeTargets(goal);
  const { fields } = countTotal({ ...goal, ...targets }, charted, seen.size);
  return { charted, fields: { ...targets, ...fields } };
}

function countMixed(goal: WeeklyGoal, { log, finished }: GoalSources): Count {
  if (!goal.subGoals) return { charted: [], fields: {} };
  const [filmSets, showSets] = [titleIds(goal.mixedMovies), titleIds(goal.mixedShows)];
  const films = distinct(log.filter((row) => isFilm(row) && isAllowedBy(row, filmSets)));
  const episodes = distinct(log.filter((row) => isEpisode(row) && isAllowedBy(row, showSets)));
  const charted = [...films, ...episodes];
  const counts = new Map([
    ['movies', films.length],
    ['episodes', episodes.length],
    ['hours', sumHours(charted)],
    ['show', finished?.filter((row) => isAllowedBy(row, showSets)).length],
  ]);
  const subGoals = goal.subGoals.map((part) => {
    const count = counts.get(part.id);
    if (count === undefined) return part;
    const byHand = sumByHand(goal, ({ subGoals }) => subGoals[part.id]);
    return { ...part, current: capped(count + byHand, part.target) };
  });
  return { charted, fields: { subGoals } };
}

function countByType(goal: WeeklyGoal, sources: GoalSources): Count {
  const { log } = sources;
  switch (goal.type) {
    case 'episodes':
      return countTotal(goal, distinct(log.filter(isEpisode)));
    case 'movies':
      return countTotal(goal, log.filter(isFilm));
    case 'watch_time':
      return countTotal(goal, log, sumHours(log));
    case 'specific_movie': {
      const sets = titleIds(goal.movies, goal.movie);
      return countTotal(goal, distinct(log.filter((r) => isFilm(r) && rowMatchesTitles(r, sets))));
    }
    case 'specific_show':
      return (specificShowUsesPerShowTargets(goal) ? countPerShow : countRange)(goal, sources);
    case 'mixed':
      return countMixed(goal, sources);
    default:
      return { charted: [], fields: {} };
  }
}

/** The goal with its progress and this week's day chart counted afresh, plus what was added by hand. */
export function recountGoal(goal: WeeklyGoal, sources: GoalSources, now: Date): WeeklyGoal {
  const { fields, charted } = countByType(goal, sources);
  const dailyActivity = emptyWeek();
  const chart = (time: string | null, amount: number) => {
    const day = weekdayOf(now) + (daysUntil(time, now) ?? 0);
    // A goal lasts for longer than the week of its chart.
    if (day in dailyActivity) dailyActivity[day]! += amount;
  };
  for (const row of charted) {
    chart(row.watched_at, goal.type === 'watch_time' ? hoursFromWatchLogRow(row) : 1);
  }
  for (const { day, charted } of manualChanges(goal)) chart(day, charted);
  return { ...goal, ...fields, dailyActivity, activityFrom: mondayOf(now) };
}
