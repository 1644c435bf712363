import { clamp } from '@/core/values/clamp';

import type { EpisodeRatingEntry } from './ratingRules';

export const CHART = { height: 220, left: 28, right: 12, top: 28, middle: 110, baseline: 192 };
/** Half the side of the square around a point that takes its taps. */
const REACH = 14;
/** What the name of a season takes up, with a gap. */
const LABEL_WIDTH = 30;

export type ChartPoint = { episode: EpisodeRatingEntry; x: number; y: number };

/** The scale runs from 5 to 10; an unrated episode sits on the baseline. */
function yOf(rating: number | null): number {
  const clamped = clamp(rating ?? 5, 5, 10);
  return CHART.baseline - ((clamped - 5) / 5) * (CHART.baseline - CHART.top);
}

const coordinates = (x: number, y: number) => `${x.toFixed(1)} ${y.toFixed(1)}`;

/** Lays out the episodes in order; the line and the area under it skip the unrated ones. */
export function layOutTimeline(flat: EpisodeRatingEntry[], windowWidth: number) {
  const width = Math.max(windowWidth - 32, 280);
  const span = width - CHART.left - CHART.right;
  const points: ChartPoint[] = flat.map((episode, index) => ({
    episode,
    x: CHART.left + (flat.length === 1 ? 0.5 : index / (flat.length - 1)) * span,
    y: yOf(episode.rating),
  }));
  const rated = points.filter((point) => point.episode.rating !== null);
  const line = rated
    .map(({ x, y }, index) => `${index ? 'L' : 'M'} ${coordinates(x, y)}`)
    .join(' ');
  const down = ({ x }: ChartPoint) => `L ${coordinates(x, CHART.baseline)}`;
  const [first, last] = [rated[0], rated.at(-1)];
  const area = first && last && first !== last ? `${line} ${down(last)} ${down(first)} Z` : '';
  let labelsEnd = 0;
  const seasonStarts = points
    .filter(({ episode }, index) => episode.seasonNumber !== flat[index - 1]?.seasonNumber)
    .map((point) => {
      const hasLabel = point.x >= labelsEnd;
      if (hasLabel) labelsEnd = point.x + LABEL_WIDTH;
      return { ...point, hasLabel };
    });
  return { width, points, line, area, seasonStarts };
}

/** The episode that a tap selects: the nearest in reach, since the points of a long series overlap. */
export function episodeAt(points: ChartPoint[], x: number, y: number): EpisodeRatingEntry | null {
  const distance = (point: ChartPoint) => Math.hypot(point.x - x, point.y - y);
  const inReach = points.filter(
    (point) => Math.abs(point.x - x) <= REACH && Math.abs(point.y - y) <= REACH,
  );
  if (!inReach.length) return null;
  return inReach.reduce((best, point) => (distance(point) <= distance(best) ? point : best))
    .episode;
}
