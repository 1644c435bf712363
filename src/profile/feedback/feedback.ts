import { getCurrentUserId } from '@/core/account/currentUser';
import type { ProfileRow, Row } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import { randomId } from '@/core/values/randomId';
import { insertOnce } from '@/core/writing/writeOrConfirm';

const FEEDBACK_CATEGORIES = ['bug', 'suggestion'] as const;
export const FEEDBACK_BODY_MAX = 4000;
export const FEEDBACK_PAGE_SIZE = 50;

export type FeedbackCategory = (typeof FEEDBACK_CATEGORIES)[number];

type FeedbackRow = Row<'user_feedback'>;

/** The root of a thread. Each list reads only the unread marker of its own side. */
export type UserFeedback = Omit<FeedbackRow, 'user_id' | 'user_unread' | 'admin_unread'> &
  Partial<FeedbackRow> & {
    author?: Pick<ProfileRow, 'username' | 'display_name' | 'avatar_url'> | null;
  };

export type FeedbackReply = Omit<Row<'user_feedback_replies'>, 'feedback_id'>;

export type FeedbackThread = { feedback: UserFeedback | null; replies: FeedbackReply[] };

type PageWindow = { limit?: number; offset?: number };
type ThreadSide = { feedbackId: string; asAdmin?: boolean };

const COLUMNS = 'id, category, body, status, created_at, last_reply_at';
const AUTHOR = 'author:profiles!user_feedback_user_id_fkey(username, display_name, avatar_url)';
const REPLY_COLUMNS = 'id, author_id, author_role, body, created_at';

function rangeOf({ limit = FEEDBACK_PAGE_SIZE, offset = 0 }: PageWindow) {
  return [offset, offset + Math.max(1, limit) - 1] as const;
}

/** Sends a bug report or a suggestion. What it throws has a message fit for the user. */
export async function submitUserFeedback({
  id = randomId(),
  category,
  body,
}: {
  /** With the id of an earlier attempt that arrived, that note is returned. */
  id?: string;
  category: FeedbackCategory;
  body?: string;
}) {
  const userId = await getCurrentUserId();
  if (!userId) throw new Error('Sign in to send feedback.');
  if (!FEEDBACK_CATEGORIES.includes(category)) throw new Error('Pick Bug or Suggestion.');
  const text = (body ?? '').trim();
  if (!text) throw new Error('Write a short note before sending.');
  if (text.length > FEEDBACK_BODY_MAX)
    throw new Error(`Keep feedback under ${FEEDBACK_BODY_MAX} characters.`);
  const note = { id, user_id: userId, category, body: text };
  const notes = () => supabase.from('user_feedback');
  return insertOnce(
    notes().insert(note).select(COLUMNS).single(),
    notes().select(COLUMNS).eq('id', id).single(),
  );
}

export async function listMyFeedback(page: PageWindow = {}): Promise<UserFeedback[]> {
  const userId = await getCurrentUserId();
  if (!userId) return [];
  const { data } = await supabase
    .from('user_feedback')
    .select(`${COLUMNS}, user_unread`)
    .eq('user_id', userId)
    .order('created_at', { ascending: false })
    .range(...rangeOf(page))
    .throwOnError();
  return data;
}

/** Everyone's feedback for an admin; the row rules leave anyone else their own. */
export async function listAllFeedback(page: PageWindow = {}): Promise<UserFeedback[]> {
  const { data } = await supabase
    .from('user_feedback')
    .select(`${COLUMNS}, user_id, admin_unread, ${AUTHOR}`)
    .order('created_at', { ascending: false })
    .range(...rangeOf(page))
    .throwOnError();
  return data;
}

export async function getFeedbackThread(feedbackId: string): Promise<FeedbackThread> {
  const [root, replies] = await Promise.all([
    supabase
      .from('user_feedback')
      .select(`${COLUMNS}, user_id, user_unread, admin_unread, ${AUTHOR}`)
      .eq('id', feedbackId)
      .maybeSingle()
      .throwOnError(),
    supabase
      .from('user_feedback_replies')
      .select(REPLY_COLUMNS)
      .eq('feedback_id', feedbackId)
      .order('created_at')
      .throwOnError(),
  ]);
  return { feedback: root.data, replies: replies.data };
}

/** A reply that is too long is shortened, not refused. */
export async function addFeedbackReply({
  id = randomId(),
  feedbackId,
  body,
  asAdmin = false,
}: ThreadSide & { id?: string; body: string }): Promise<FeedbackReply> {
  const userId = await getCurrentUserId();
  if (!userId) throw new Error('Sign in to reply.');
  // The database refuses half an emoji, which the cut may leave.
  const text = body
    .trim()
    .slice(0, FEEDBACK_BODY_MAX)
    .replace(/[\uD800-\uDBFF]$/, '');
  if (!text) throw new Error('Write a reply before sending.');
  const reply = {
    id,
    feedback_id: feedbackId,
    author_id: userId,
    author_role: asAdmin ? 'admin' : 'user',
    body: text,
  };
  const replies = () => supabase.from('user_feedback_replies');
  return insertOnce(
    replies().insert(reply).select(REPLY_COLUMNS).single(),
    replies().select(REPLY_COLUMNS).eq('id', id).single(),
  );
}

/** Clears the unread marker of one side. A failure is ignored. */
export async function markFeedbackRead({ feedbackId, asAdmin = false }: ThreadSide): Promise<void> {
  await supabase
    .from('user_feedback')
    .update(asAdmin ? { admin_unread: false } : { user_unread: false })
    .eq('id', feedbackId);
}
