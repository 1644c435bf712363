import { guardAccount, requireLocalUserId } from '@/core/currentUser';
import { bumpEpoch, type DataDomain } from '@/core/epochs';
import { clearBadge } from '@/core/notifications/localNotifications';
import { supabase } from '@/core/supabase';
import type { Translate } from '@/i18n/textKeys';
import { clearLogAndPending } from '@/tracking/watchLog/pendingWatches';

// Each reset returns the text that reports its result, and throws the backend's error. It marks
// its data as changed after a failure too, since only the response may have been lost.

const LIBRARY_PARTS = [
  ['titles_deleted', 'removedTitles'],
  ['lists_deleted', 'lists'],
  ['comments_deleted', 'comments'],
  ['reviews_deleted', 'reviews'],
  ['notifications_deleted', 'notifications'],
] as const;

async function clear(name: 'clear_watch_history' | 'clear_library', domains: DataDomain[]) {
  const checkAccount = guardAccount();
  const { data } = await clearLogAndPending(await requireLocalUserId(), async () => {
    // The request waits behind unsent watches, and it names no user: it would clear the next one's data.
    checkAccount();
    return supabase.rpc(name).throwOnError();
  }).finally(() => domains.forEach(bumpEpoch));
  return (data ?? {}) as Partial<Record<string, number>>;
}

/** Changes only statuses, so the log and its unsent watches stay. */
export async function resetWatching(): Promise<string> {
  const { data } = await Promise.resolve(
    supabase.rpc('reset_watching_data').throwOnError(),
  ).finally(() => bumpEpoch('watchlist'));
  const count = Number(data);
  return count
    ? `Reset ${count} shows. Mark your current shows as watching from their detail screen.`
    : 'Nothing in Watching.';
}

export async function clearWatchHistory(t: Translate): Promise<string> {
  const counts = await clear('clear_watch_history', ['watchlist', 'watchLog']);
  const { log_deleted: rows = 0, titles_reset: titles = 0 } = counts;
  if (!rows && !titles) return t('profile.destructive.results.nothingToClear');
  return t('profile.destructive.results.historyCleared', {
    rows: rows.toLocaleString(),
    titles: titles.toLocaleString(),
  });
}

export async function clearLibrary(t: Translate): Promise<string> {
  const counts = await clear('clear_library', ['watchlist', 'watchLog', 'lists', 'notifications']);
  void clearBadge();
  const parts = LIBRARY_PARTS.filter(([field]) => counts[field]).map(([field, text]) =>
    t(`profile.destructive.results.${text}`, { count: counts[field] }),
  );
  if (parts.length) return `${parts.join(t('common.listSeparator'))}.`;
  return Object.values(counts).some(Boolean)
    ? t('profile.destructive.results.libraryCleared')
    : t('profile.destructive.results.libraryAlreadyEmpty');
}
