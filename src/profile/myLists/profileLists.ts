import { titleKey } from '@/catalog/titleKey';
import { readAllPages } from '@/core/backend/bulkReads';
import type { MediaType, Row } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import { timeOrZero } from '@/core/values/calendarDay';
import { TITLE_FEEDBACK_EPISODE, TITLE_FEEDBACK_SEASON } from '@/feedback/episodeActivity';
import { changeOfType, type LibraryChange, readBesideWrites } from '@/tracking/libraryChanges';
import type { LibraryRow } from '@/tracking/libraryRow';
import { mergeEntries } from '@/tracking/mergeEntries';

type UserId = string | null | undefined;
type Page = { limit?: number; offset?: number };
type TitleRef = { tmdb_id: number; media_type: MediaType };
type TitleLook = { title: string | null; poster_path: string | null };

export type FavoriteTitleRow = Pick<
  LibraryRow,
  'id' | 'tmdb_id' | 'media_type' | 'title' | 'poster_path' | 'favorited_at' | 'status'
>;

export type MyCommentEntry = TitleRef &
  TitleLook &
  Pick<Row<'comments'>, 'id' | 'season' | 'episode' | 'body' | 'created_at' | 'parent_id'>;

export type MyVoteEntry = TitleRef &
  TitleLook & {
    id: string;
    kind: 'title' | 'episode';
    season: number | null;
    episode: number | null;
    score: number | null;
    voted_at: string | null;
  };

const NEWEST_FIRST = { ascending: false, nullsFirst: false };
const ROWS_PER_REQUEST = 1000;

export async function getFavoriteTitles(
  userId: UserId,
  mediaType: string,
): Promise<FavoriteTitleRow[]> {
  if (!userId || (mediaType !== 'movie' && mediaType !== 'tv')) return [];
  const read = () =>
    readAllPages((from, to) =>
      supabase
        .from('watchlist')
        .select('id, tmdb_id, media_type, title, poster_path, favorited_at, status')
        .match({ user_id: userId, media_type: mediaType, is_favorite: true })
        .order('favorited_at', NEWEST_FIRST)
        .order('id')
        .range(from, to),
    );
  return readBesideWrites(read, (rows, change) => mergeFavorites(rows, change, mediaType));
}

/** Merges a write into `getFavoriteTitles`. */
export const mergeFavorites = (
  rows: FavoriteTitleRow[],
  change: LibraryChange,
  mediaType: MediaType,
) =>
  mergeEntries(rows, changeOfType(change, mediaType), {
    entryOf: (row) => (row.is_favorite ? row : null),
    compare: (one, other) => timeOrZero(other.favorited_at) - timeOrZero(one.favorited_at),
  });

/** Finds titles and posters in the library, then among the shared films. */
async function lookUpTitles(userId: string, entries: TitleRef[]) {
  const found = new Map<string, TitleLook>();
  const keyOf = (title: TitleRef) => titleKey(title.media_type, title.tmdb_id);
  const idsOf = (titles: TitleRef[]) => [...new Set(titles.map((title) => title.tmdb_id))];

  if (entries.length) {
    const { data } = await supabase
      .from('watchlist')
      .select('tmdb_id, media_type, title, poster_path')
      .eq('user_id', userId)
      .in('tmdb_id', idsOf(entries))
      .throwOnError();
    for (const row of data) found.set(keyOf(row), row);
  }
  const films = entries.filter((entry) => entry.media_type === 'movie' && !found.has(keyOf(entry)));
  if (films.length) {
    const { data } = await supabase
      .from('movies')
      .select('tmdb_id, title, poster_path')
      .in('tmdb_id', idsOf(films))
      .throwOnError();
    for (const row of data) found.set(keyOf({ ...row, media_type: 'movie' }), row);
  }
  return (entry: TitleRef & Partial<TitleLook>): TitleLook => ({
    title: entry.title || found.get(keyOf(entry))?.title || null,
    poster_path: entry.poster_path || found.get(keyOf(entry))?.poster_path || null,
  });
}

/** The user's comments and replies, newest first. */
export async function getMyComments(
  userId: UserId,
  { limit = 100, offset = 0 }: Page = {},
): Promise<MyCommentEntry[]> {
  if (!userId) return [];
  const { data: comments } = await supabase
    .from('comments')
    .select('id, tmdb_id, media_type, season, episode, body, created_at, parent_id')
    .eq('user_id', userId)
    .order('created_at', NEWEST_FIRST)
    .order('id')
    .range(offset, offset + Math.max(limit, 1) - 1)
    .throwOnError();
  const lookOf = await lookUpTitles(userId, comments);
  return comments.map((comment) => ({ ...comment, ...lookOf(comment) }));
}

function isTitleFeedback(row: { season_number: number; episode_number: number }): boolean {
  return (
    row.season_number === TITLE_FEEDBACK_SEASON && row.episode_number === TITLE_FEEDBACK_EPISODE
  );
}

/** Title scores and episode ratings, newest first. Each page merges both sources from the top. */
export async function getMyVotes(
  userId: UserId,
  { limit = 50, offset = 0 }: Page = {},
): Promise<MyVoteEntry[]> {
  if (!userId) return [];
  const wanted = Math.max(offset + limit, 1);
  const pageSize = Math.min(wanted, ROWS_PER_REQUEST);
  const pages = { pageSize, maxPages: Math.ceil(wanted / pageSize) };
  const [reviews, ratings] = await Promise.all([
    readAllPages(
      (from, to) =>
        supabase
          .from('reviews')
          .select('id, tmdb_id, media_type, title, poster_path, score, created_at, updated_at')
          .eq('user_id', userId)
          .not('score', 'is', null)
          .order('updated_at', NEWEST_FIRST)
          .order('id')
          .range(from, to),
      pages,
    ),
    readAllPages(
      (from, to) =>
        supabase
          .from('episode_activity')
          .select(
            'id, tmdb_id, media_type, season_number, episode_number, rating, created_at, updated_at',
          )
          .eq('user_id', userId)
          // A film's rating is copied to its review, which is the vote.
          .eq('media_type', 'tv')
          .not('rating', 'is', null)
          .order('updated_at', NEWEST_FIRST)
          .order('id')
          .range(from, to),
      pages,
    ),
  ]);

  const votes: MyVoteEntry[] = [
    ...reviews.map(({ id, created_at, updated_at, ...review }) => ({
      ...review,
      id: `title:${id}`,
      kind: 'title' as const,
      season: null,
      episode: null,
      voted_at: updated_at ?? created_at,
    })),
    ...ratings.map((rating) => ({
      id: `episode:${rating.id}`,
      kind: isTitleFeedback(rating) ? ('title' as const) : ('episode' as const),
      tmdb_id: rating.tmdb_id,
      media_type: rating.media_type,
      season: rating.season_number,
      episode: rating.episode_number,
      score: rating.rating,
      voted_at: rating.updated_at ?? rating.created_at,
      title: null,
      poster_path: null,
    })),
  ];
  const timeOf = (vote: MyVoteEntry) => timeOrZero(vote.voted_at);
  const page = votes.sort((a, b) => timeOf(b) - timeOf(a)).slice(offset, offset + limit);
  const lookOf = await lookUpTitles(userId, page);
  return page.map((vote) => ({ ...vote, ...lookOf(vote) }));
}
