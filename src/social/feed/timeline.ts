import { episodeCode } from '@/catalog/episodeKeys';
import type { MediaType } from '@/core/backend/database';

import type { FeedPost } from './posts';

/** No screen uses this. @public */
export const COMMUNITY_INSIGHT_TYPES = [
  'trending',
  'most_watched',
  'community_favorite',
  'most_talked',
  'rising',
] as const;
export const COMMUNITY_INSIGHT_MIN_COUNT = 5;
const FEED_INSIGHT_MAX = 8;
/** Insights shown when there are no posts. */
const FEED_INSIGHT_FALLBACK_MAX = 2;

export type CommunityInsightItem = {
  tmdb_id: number;
  media_type: MediaType;
  season_number: number | null;
  episode_number: number | null;
  title: string;
  poster_path: string | null;
  count: number;
  avg_rating: number | null;
};

export type CommunityInsightSection = {
  id: string;
  label: string;
  emoji: string | null;
  items: CommunityInsightItem[];
};

export type InsightEntry = {
  kind: 'insight';
  id: string;
  sectionId: string;
  emoji: string | null;
  label: string;
  item: CommunityInsightItem;
};

export type FeedTimelineEntry = { kind: 'post'; id: string; post: FeedPost } | InsightEntry;

const INSIGHT_LABELS: Partial<Record<string, string>> = {
  trending: 'Trending on Vondrel',
  most_watched: 'Most Watched This Week',
  community_favorite: 'Community Favorite',
  most_talked: 'Most Talked About',
  rising: 'Rising on Vondrel',
} satisfies Record<(typeof COMMUNITY_INSIGHT_TYPES)[number], string>;

const insightDisplayLabel = (sectionId: string, label: string) =>
  INSIGHT_LABELS[sectionId] ?? label;

export function formatCommunityInsightStat(
  sectionId: string,
  { count, avg_rating }: CommunityInsightItem,
): string | null {
  if (!count) return null;
  const counted = (one: string, many: string) => `${count} ${count === 1 ? one : many}`;
  switch (sectionId) {
    case 'trending':
      return `${counted('person', 'people')} rated this week`;
    case 'most_watched':
      return `${counted('person', 'people')} watched this week`;
    case 'community_favorite':
      return (avg_rating == null ? '' : `${avg_rating}/10 · `) + counted('rating', 'ratings');
    case 'most_talked':
      return `${counted('thought', 'thoughts')} shared`;
    case 'rising':
      return `+${counted('new watch', 'new watches')} this week`;
    default:
      return null;
  }
}

export function formatCommunityInsightRating({ avg_rating }: CommunityInsightItem): string | null {
  return avg_rating == null ? null : `⭐ ${avg_rating}/10`;
}

export function communityInsightDisplayTitle(item: CommunityInsightItem): string {
  const code = item.media_type === 'tv' && episodeCode(item.season_number, item.episode_number);
  return [item.title || 'Untitled', code].filter(Boolean).join(' · ');
}

const insightKey = (item: CommunityInsightItem) =>
  `${item.tmdb_id}-${item.season_number ?? 0}-${item.episode_number ?? 0}`;

/** The top title of each section, then the next of each, and so on; no title twice. */
export function pickInsightHighlights(
  sections: CommunityInsightSection[] | null | undefined,
  max = FEED_INSIGHT_MAX,
): InsightEntry[] {
  const picked = new Map<string, InsightEntry>();
  const keyOf = (item: CommunityInsightItem) => `${item.media_type}:${insightKey(item)}`;
  let pickedBefore;
  do {
    pickedBefore = picked.size;
    for (const { id, emoji, label, items } of sections ?? []) {
      const item = items?.find((one) => one?.tmdb_id && one.media_type && !picked.has(keyOf(one)));
      if (!item || picked.size >= max) continue;
      picked.set(keyOf(item), {
        kind: 'insight',
        id: `insight-${id}-${insightKey(item)}`,
        sectionId: id,
        emoji,
        label: insightDisplayLabel(id, label),
        item,
      });
    }
  } while (picked.size > pickedBefore);
  return [...picked.values()];
}

/** The posts with up to three insights spread evenly between them. */
export function buildFeedTimeline(
  posts: FeedPost[],
  sections: CommunityInsightSection[],
): FeedTimelineEntry[] {
  const entries = posts.map((post): FeedTimelineEntry => ({ kind: 'post', id: post.id, post }));
  if (!posts.length) return pickInsightHighlights(sections, FEED_INSIGHT_FALLBACK_MAX);
  const insights = pickInsightHighlights(
    sections,
    Math.max(1, Math.min(3, Math.floor(posts.length / 4))),
  );
  if (!insights.length) return entries;
  const lead = posts.length < 4 ? 1 : 2;
  const run = Math.max(1, Math.ceil((posts.length - lead) / insights.length));
  return [
    ...entries.slice(0, lead),
    ...insights.flatMap((insight, index) => [
      ...entries.slice(lead + index * run, lead + (index + 1) * run),
      insight,
    ]),
  ];
}
