import { onUserChange } from '@/core/account/userChange';
import type { Row } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';

const INBOX_PAGE_SIZE = 20;

export type NotificationRecord = Omit<
  Row<'notifications'>,
  'user_id' | 'link' | 'dedupe_key' | 'caused_by'
>;

export type NotificationPage = { rows: NotificationRecord[]; hasMore: boolean };

let markAllReadInFlight: Promise<void> | undefined;
onUserChange(() => {
  markAllReadInFlight = undefined;
});

/** A page of the inbox, newest first; `before` is the `created_at` of the last row shown. */
export async function fetchNotifications({
  limit = INBOX_PAGE_SIZE,
  before,
}: { limit?: number; before?: string } = {}): Promise<NotificationPage> {
  const query = supabase
    .from('notifications')
    .select(
      'id, type, title, body, media_type, tmdb_id, poster_path, target_screen, payload, is_read, read_at, created_at',
    )
    .order('created_at', { ascending: false })
    .limit(limit);
  const { data: rows } = await (before ? query.lt('created_at', before) : query).throwOnError();
  return { rows, hasMore: rows.length === limit };
}

export async function getUnreadCount(): Promise<number> {
  const { count } = await supabase
    .from('notifications')
    .select('id', { count: 'exact', head: true })
    .eq('is_read', false)
    .throwOnError();
  return count ?? 0;
}

async function writeAllRead(): Promise<void> {
  await supabase
    .from('notifications')
    .update({ is_read: true, read_at: new Date().toISOString() })
    .eq('is_read', false)
    .throwOnError();
}

export function markAllRead(): Promise<void> {
  const write = writeAllRead().finally(() => {
    if (markAllReadInFlight === write) markAllReadInFlight = undefined;
  });
  markAllReadInFlight = write;
  return write;
}

/** The unread count once a running `markAllRead` has settled. */
export async function getUnreadCountFresh(): Promise<number> {
  await markAllReadInFlight?.catch(() => {});
  return getUnreadCount();
}
