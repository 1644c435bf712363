import { numberOf } from '@/core/values/jsonValues';

// No screen uses these.

type Weights = Record<string, unknown> | null | undefined;

const MIN_TITLES_TO_COMPARE = 5;

const STATUS_WEIGHTS: Partial<Record<string, number>> = {
  completed: 3,
  watching: 2,
  rewatching: 2,
  planned: 1,
};

/** "950 XP", "1.3K XP", "12K XP". */
export function formatXpShort(xp: unknown): string {
  const total = Math.max(0, Math.floor(numberOf(xp)));
  if (total < 1000) return `${total} XP`;
  return `${total >= 10_000 ? Math.round(total / 1000) : Math.round(total / 100) / 10}K XP`;
}

/** How much a title says about a member's taste, as `private.title_weights` counts it. */
export function discoverTitleWeight(title: {
  status?: string | null;
  rating?: unknown;
  reviewScore?: unknown;
}): number {
  const isLoved = Math.max(numberOf(title.rating), numberOf(title.reviewScore)) >= 8;
  return isLoved ? 4 : (STATUS_WEIGHTS[title.status ?? ''] ?? 0);
}

/** The overlap of two members' title weights from 0 to 100; null with too little to compare. */
export function computeTasteMatchPercent(first: Weights, second: Weights): number | null {
  const weightOf = (value: unknown) => Math.max(0, numberOf(value));
  const sum = (weights: number[]) => weights.reduce((total, weight) => total + weight, 0);
  const mine = Object.values(first ?? {})
    .map(weightOf)
    .filter(Boolean);
  const theirs = Object.entries(second ?? {});
  const theirTotal = sum(theirs.map(([, weight]) => weightOf(weight)));
  if (mine.length < MIN_TITLES_TO_COMPARE || !theirTotal) return null;
  const overlap = sum(
    theirs.map(([key, weight]) => Math.min(weightOf(weight), weightOf(first?.[key]))),
  );
  return Math.round((100 * overlap) / Math.sqrt(sum(mine) * theirTotal));
}
