import type { NewRow } from '@/core/backend/database';

import { FOLLOWED_BY_MINA } from '../accounts/follows.ts';
import type { Catalogue } from '../catalogue/catalogue.ts';
import { between, pick, pickSome } from '../catalogue/random.ts';
import { memberId, uuid } from '../ids.ts';
import { listId } from '../lists/memberLists.ts';
import { minutesAgo } from '../moments.ts';
import type { Rows } from '../rows.ts';

type Post = Omit<NewRow<'feed_posts'>, 'user_id'>;

const POSTS = 40;
const OLDEST_MINUTES = 21 * 24 * 60;
const MINA_PLACE = 6;

const OTHERS = [
  ...['nadia_w', 'carmen_sol', 'bjorn_h', 'omid_film', 'kofi_b', 'shirin_m'],
  ...['pieter_vd', 'amara_o', 'luca_serra', 'minji_k', 'hugo_film', 'yara_n'],
];

const THOUGHTS = [
  'Did not expect to be this invested by the halfway point.',
  'The score alone is worth it. Watch it with headphones.',
  'Slow at first, and then suddenly it was two in the morning.',
  'Every supporting character deserves a story of their own.',
  'I had to pause and walk around the room for a bit.',
  'Better than I was told, and I was told a lot.',
  'Quiet, patient, and very sure of itself.',
];
const EMOTIONS = ['loved_it', 'intense', 'emotional', 'funny', 'unexpected', 'brilliant'];

/** By the place of the post. */
const COMMENTS: Record<number, [member: string, body: string][]> = {
  1: [
    ['leo_parsa', 'Same. I rewound it twice.'],
    ['priya_s', 'Nobody warned me about the last five minutes.'],
    ['bjorn_h', 'Best episode of the season so far.'],
    ['tessa_r', '@bjorn_h and it is not even close'],
    ['reza_t', 'A whole week to wait now.'],
  ],
  [MINA_PLACE]: [
    ['friend', 'That last scene on the pier!'],
    ['leo_parsa', 'Wait until you get to episode five.'],
  ],
};

/** Twelve posts are by members whom Mina follows, and one is hers. */
function authorAt(place: number): string {
  if (place === MINA_PLACE) return 'demo';
  if (place % 3 === 0 && place < 39)
    return FOLLOWED_BY_MINA[(place / 3) % FOLLOWED_BY_MINA.length]!;
  return OTHERS[(place - 1 - Math.floor(place / 3)) % OTHERS.length]!;
}

/** The posts placed by hand. */
function placedPosts(catalogue: Catalogue, rows: Rows): Record<number, Post> {
  const { id, name, posterPath } = catalogue.byLabel('S01');
  const tidewater = (episode: number, rating: number) =>
    ({
      activity_type: 'watched',
      tmdb_id: id,
      media_type: 'tv',
      title: name,
      poster_path: posterPath,
      season_number: 2,
      episode_number: episode,
      rating,
    }) as const;
  const list = listId('carmen_sol', 'Sunday Matinee');
  const listPosters = (rows.list_items ?? []).flatMap(
    (item) => (item.list_id === list && item.poster_path) || [],
  );
  return {
    0: {
      ...tidewater(5, 10),
      reactions: ['intense', 'unexpected'],
      thought: 'The tide tables were the clue all along.',
    },
    1: { ...tidewater(5, 9), reactions: ['shocking'], thought: 'I am not over that ending.' },
    2: {
      activity_type: 'created_list',
      list_id: list,
      title: 'Sunday Matinee',
      list_poster_paths: listPosters.slice(0, 4),
    },
    [MINA_PLACE]: tidewater(2, 8),
  };
}

/** A post on a title of the member's library; its kind follows from how far they are with it. */
function libraryPost(entry: NewRow<'watchlist'>, place: number): Post {
  const title = {
    tmdb_id: entry.tmdb_id,
    media_type: entry.media_type,
    title: entry.title ?? 'Untitled',
    poster_path: entry.poster_path,
  };
  const opinion = {
    rating: between(7, 10, 'feed rating', place),
    reactions: pickSome(EMOTIONS, place % 3, 'feed reactions', place),
    thought: place % 2 ? THOUGHTS[place % THOUGHTS.length] : null,
  };
  const episode = {
    season_number: entry.last_watched_season,
    episode_number: entry.last_watched_episode,
    subtitle: entry.last_watched_episode_name,
  };
  if (entry.status === 'planned')
    return {
      ...title,
      activity_type: 'added_watchlist',
      thought: 'Saving this one for the weekend.',
    };
  if (entry.media_type === 'movie') return { ...title, ...opinion, activity_type: 'watched' };
  if (entry.status === 'completed') {
    return entry.show_status === 'Ended' || entry.show_status === 'Canceled'
      ? { ...title, ...opinion, activity_type: 'finished_show' }
      : { ...title, ...episode, ...opinion, activity_type: 'caught_up_show' };
  }
  if (place % 4 === 0)
    return {
      ...title,
      ...episode,
      activity_type: 'commented',
      thought: pick(THOUGHTS, 'feed comment', place),
    };
  if (place % 4 === 1 && (episode.season_number ?? 0) > 1)
    return { ...title, activity_type: 'finished_season', season_number: 1 };
  return { ...title, ...episode, ...opinion, activity_type: 'watched' };
}

/** The feed, from five minutes to three weeks old, over the libraries and lists in `rows`. */
export function feedRows(catalogue: Catalogue, rows: Rows): Rows {
  const placed = placedPosts(catalogue, rows);
  const posted = new Set<string>();
  const feed: Required<Pick<Rows, 'feed_posts' | 'feed_likes' | 'feed_comments'>> = {
    feed_posts: [],
    feed_likes: [],
    feed_comments: [],
  };

  for (let place = 0; place < POSTS; place += 1) {
    const author = authorAt(place);
    const keyOf = (post: Post) => `${author} ${post.tmdb_id}`;
    const choices = (rows.watchlist ?? [])
      .filter(
        (entry) =>
          entry.user_id === memberId(author) && (entry.status === 'planned' || entry.watched_count),
      )
      .map((entry) => libraryPost(entry, place))
      .filter((post) => !posted.has(keyOf(post)));
    const isOfNewKind = (post: Post) =>
      !feed.feed_posts.some((other) => other.activity_type === post.activity_type);
    const post =
      placed[place] ??
      choices.find(isOfNewKind) ??
      pick(
        choices.filter((one) => one.activity_type !== 'added_watchlist'),
        'feed post',
        place,
      );
    posted.add(keyOf(post));

    const id = uuid('feed post', place);
    const age = 5 + Math.round((OLDEST_MINUTES - 5) * (place / (POSTS - 1)) ** 2.5);
    feed.feed_posts.push({
      ...post,
      id,
      user_id: memberId(author),
      created_at: minutesAgo(catalogue.start, age),
    });

    const admirers = pickSome(OTHERS, between(0, 6, 'feed likes', place), 'feed likes', place);
    for (const member of place === MINA_PLACE ? ['leo_parsa', ...admirers] : admirers) {
      feed.feed_likes.push({
        id: uuid('feed like', place, member),
        feed_post_id: id,
        user_id: memberId(member),
      });
    }
    COMMENTS[place]?.forEach(([member, body], index) => {
      const created_at = minutesAgo(catalogue.start, age * (0.9 - index * 0.15));
      feed.feed_comments.push({
        id: uuid('feed comment', place, index),
        feed_post_id: id,
        user_id: memberId(member),
        body,
        created_at,
      });
    });
  }
  return feed;
}
