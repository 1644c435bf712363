import { episodeCode } from '@/catalog/episodeKeys';
import { localizedEpisodeName } from '@/catalog/localizedEpisodeName';
import type { Row } from '@/core/backend/database';
import { parseJsonList } from '@/core/values/jsonValues';
import { EPISODE_EMOTIONS } from '@/feedback/emotions';

// The texts of posts are English in both languages.

/** No screen uses this. @public */
export const FEED_ACTIVITY_TYPES = [
  'watched',
  'finished_show',
  'caught_up_show',
  'finished_season',
  'commented',
  'added_watchlist',
  'created_list',
] as const;

export type FeedActivityType = (typeof FEED_ACTIVITY_TYPES)[number];

/** What everyone may see of a member. */
export type FeedUser = {
  id?: string;
  username: string | null;
  display_name: string | null;
  avatar_url: string | null;
};

export type FeedPost = Omit<
  Row<'feed_posts'>,
  'activity_type' | 'activity_id' | 'is_shown' | 'is_withheld'
> & {
  activity_type: FeedActivityType;
  user: FeedUser | null;
  like_count: number;
  comment_count: number;
  viewer_has_liked: boolean;
  /** Anything but "feed_post" marks a row that takes neither likes nor comments. */
  source?: string;
};

export type FeedComment = {
  id: string;
  body: string;
  created_at: string;
  user: FeedUser | null;
  like_count?: number;
  viewer_has_liked?: boolean;
};

export type FeedHeadline = {
  name: string;
  verb: string;
  title: string;
  suffix: string | null;
  isList: boolean;
};

type Content = { rating?: number | null; reactions?: string[] | null; thought?: string | null };

/** How many of the latest authors count as just seen. */
const FEED_SAME_USER_GAP = 5;
export const FEED_COMMENT_MAX = 500;

const WORTHY_WITHOUT_CONTENT: readonly string[] = [
  'finished_show',
  'caught_up_show',
  'finished_season',
  'created_list',
  'commented',
];

export const parseFeedRpcRows = (response: unknown) => parseJsonList(response) as FeedPost[];

export const memberName = (user: FeedUser | null | undefined, fallback = 'Member') =>
  user?.display_name || user?.username || fallback;

/** The start of a reply to this member: "@name ", isolated so that the text after it sets the direction. */
export function mentionOf(user: FeedUser | null | undefined): string {
  const name = (user?.username || user?.display_name || '').replace(/\s/g, '');
  return name && `\u2068@${name}\u2069 `;
}

export const withoutIsolates = (text: string) => text.replace(/[\u2068\u2069]/g, '');

function splitMention(text: string): [mention: string, rest: string] {
  const mention = /^@\S+/.exec(text)?.[0] ?? '';
  return [mention, text.slice(mention.length)];
}

/** The direction of a comment while it is typed: that of the text after a mention, if there is any. */
export function commentDirection(text: string): 'rtl' | 'ltr' | 'auto' {
  const [mention, rest] = splitMention(withoutIsolates(text));
  const letter = /[a-z\u0590-\u08ff]/i.exec(rest)?.[0];
  if (!mention || !letter) return 'auto';
  return letter > 'z' ? 'rtl' : 'ltr';
}

/** A comment as it is shown: a Latin name at the start of a Persian reply must not turn it around. */
export function commentText(body: string): string {
  if (commentDirection(body) !== 'rtl') return body;
  const [mention, rest] = splitMention(body);
  return `\u200f\u2068${mention}\u2069${rest}`;
}

export const isValidRating = (rating: Content['rating']) =>
  rating != null && rating >= 1 && rating <= 10;

export const hasFeedContent = ({ rating, reactions, thought }: Content) =>
  isValidRating(rating) || !!reactions?.length || !!thought?.trim();

export function isFeedWorthyContent(post: Content & { activityType?: string }): boolean {
  return WORTHY_WITHOUT_CONTENT.includes(post.activityType ?? '') || hasFeedContent(post);
}

function describeActivity(post: FeedPost): [verb: string, suffix: string | null] {
  const code = episodeCode(post.season_number, post.episode_number);
  const episode = code && [code, localizedEpisodeName(post.subtitle)].filter(Boolean).join(' · ');
  switch (post.activity_type) {
    case 'finished_show':
      return ['finished', null];
    case 'caught_up_show':
      return ['caught up on', episode];
    case 'finished_season':
      return ['finished', post.season_number ? `Season ${post.season_number}` : null];
    case 'commented':
      return ['commented on', episode];
    case 'added_watchlist':
      return ['added', 'to their watchlist'];
    case 'created_list':
      return ['created a list', null];
    default:
      if (post.thought?.trim()) return ['on', episode];
      return [post.rating != null || post.reactions?.length ? 'rated' : 'watched', episode];
  }
}

export function feedActivityHeadline(post: FeedPost): FeedHeadline {
  const [verb, suffix] = describeActivity(post);
  const isList = post.activity_type === 'created_list';
  return { name: memberName(post.user), verb, title: post.title || 'Untitled', suffix, isList };
}

export function feedActivityText(post: FeedPost): string {
  const { name, verb, title, suffix, isList } = feedActivityHeadline(post);
  if (isList) return `${name} ${verb}\n${title}`;
  return [`${name} ${verb} ${title}`, suffix].filter(Boolean).join(' · ');
}

function emotionDisplay(key: string): string {
  const emotion = EPISODE_EMOTIONS.find((one) => one.key === key);
  return emotion ? `${emotion.emoji} ${emotion.label}` : key;
}

export function formatReactionLine(reactions: string[] | null | undefined): string | null {
  return reactions?.length ? reactions.map(emotionDisplay).join(' · ') : null;
}

const authorOf = (post: FeedPost) => post.user_id || post.user?.id;

/** The authors of the last posts, in order. */
export function feedDiversityTail(posts: FeedPost[] | null | undefined): string[] {
  return (posts ?? []).flatMap((post) => authorOf(post) || []).slice(-FEED_SAME_USER_GAP);
}

/**
 * Reorders posts so that no author returns within five; those that can't be placed are dropped.
 * No screen calls this. @public
 */
export function diversifyFeedPosts(
  posts: FeedPost[],
  { recentUserIds = [], limit = 30 }: { recentUserIds?: string[]; limit?: number } = {},
): FeedPost[] {
  const authors = recentUserIds.filter(Boolean);
  const remaining = [...posts];
  const taken: FeedPost[] = [];
  while (taken.length < limit) {
    const recent = authors.slice(-FEED_SAME_USER_GAP);
    const next = remaining.find((post) => !recent.includes(authorOf(post) ?? ''));
    if (!next) break;
    remaining.splice(remaining.indexOf(next), 1);
    taken.push(next);
    authors.push(...feedDiversityTail([next]));
  }
  return taken;
}
