import { dayInYear, dayOf, dropOf, isoDay, yearOf, type Day } from './days.ts';
import { hash } from './random.ts';
import type { SeriesRow } from './tables/rows.ts';
import type { Episode, Series } from './types.ts';

const YEAR_OF_WEEKS = 364;
const SOON = 3 * 3_600_000;

/** The day on which each episode of each season comes out, season 1 first. */
export function airDays(row: SeriesRow, start: Date): Day[][] {
  return row.weekly ? aroundTheStart(row, row.weekly, start) : byYears(row, start);
}

function aroundTheStart(
  row: SeriesRow,
  anchors: NonNullable<SeriesRow['weekly']>,
  start: Date,
): Day[][] {
  const current = anchors[0]![0];
  const dayOfEpisode = (episode: number): Day => {
    if (row.soon?.[1] === episode) return dayOf(soonAfter(start));
    const anchor = anchors.findLast(([, fixed]) => fixed <= episode) ?? anchors[0]!;
    return dayOf(start) + anchor[2] + (episode - anchor[1]) * 7;
  };
  return row.seasons.map((count, index) => {
    const numbers = Array.from({ length: count }, (_, episode) => episode + 1);
    if (index + 1 === current) return numbers.map(dayOfEpisode);
    const first = dayOfEpisode(1) - (current - index - 1) * YEAR_OF_WEEKS;
    return numbers.map((episode) => first + (episode - 1) * 7);
  });
}

function byYears(row: SeriesRow, start: Date): Day[][] {
  const last = row.year ?? yearOf(dayOf(start)) - (row.yearsAgo ?? 1);
  return row.seasons.map((count, index) => {
    const year = row.years?.[index] ?? last - row.seasons.length + index + 1;
    // Every season ends before October, so that a member could finish it in the same year.
    const room = Math.max(1, 260 - count * 7);
    const first = dayInYear(year, 1, 8) + (hash('season', row.name, row.country ?? '') % room);
    return Array.from({ length: count }, (_, episode) => first + episode * 7);
  });
}

/** The instant of the episode that comes out three hours after the start. */
export function soonAfter(start: Date): Date {
  return new Date(start.getTime() + SOON);
}

/** The instant from which an episode can be watched. */
export function availableFrom(episode: Pick<Episode, 'airDate' | 'airsAt'>): number {
  return episode.airsAt ? Date.parse(episode.airsAt) : dropOf(episode.airDate);
}

/** Episodes in the order in which they come out, without the specials. */
export function regularEpisodes(series: Series): Episode[] {
  return series.seasons.filter(({ number }) => number > 0).flatMap(({ episodes }) => episodes);
}

type Schedule = { last: Episode | null; next: Episode | null };

/** The last episode out by then and the next one to come, specials aside. */
export function scheduleAt(series: Series, now: Date): Schedule {
  const today = isoDay(dayOf(now));
  const episodes = regularEpisodes(series);
  const isOut = (episode: Episode) =>
    episode.airDate < today ||
    (episode.airDate <= isoDay(dayOf(now) + 1) && availableFrom(episode) <= now.getTime());
  return { last: episodes.findLast(isOut) ?? null, next: episodes.find((e) => !isOut(e)) ?? null };
}
