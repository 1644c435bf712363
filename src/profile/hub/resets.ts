import { supabase } from '@/core/backend/supabase';
import { bumpEpoch, type DataDomain } from '@/core/loading/epochs';
import { clearBadge } from '@/core/notifications/localNotifications';
import { repeatIfLost } from '@/core/writing/writeOrConfirm';
import type { Translate } from '@/i18n/textKeys';

// Each reset returns the text that reports its result, empty when "Done" says it all, and throws the
// backend's error. It marks its data as changed after a failure too, since only the response may have been lost.

const LIBRARY_PARTS = [
  ['titles_deleted', 'removedTitles'],
  ['lists_deleted', 'lists'],
  ['comments_deleted', 'comments'],
  ['reviews_deleted', 'reviews'],
  ['notifications_deleted', 'notifications'],
] as const;

type ResetName = 'reset_watching_data' | 'clear_watch_history' | 'clear_library';

/** What a reset reports when the response that counted its rows was lost. */
const UNCOUNTED = 'uncounted';

function callReset(name: ResetName) {
  let calls = 0;
  return repeatIfLost(async () => {
    calls += 1;
    const { data } = await supabase.rpc(name).throwOnError();
    return calls > 1 ? UNCOUNTED : data;
  });
}

async function clear(name: 'clear_watch_history' | 'clear_library', domains: DataDomain[]) {
  const counts = await callReset(name).finally(() => domains.forEach(bumpEpoch));
  return (counts ?? {}) as typeof UNCOUNTED | Partial<Record<string, number>>;
}

/** Changes only statuses, so the log stays. */
export async function resetWatching(): Promise<string> {
  const data = await callReset('reset_watching_data').finally(() => bumpEpoch('watchlist'));
  if (data === UNCOUNTED) return '';
  const count = Number(data);
  return count
    ? `Reset ${count} ${count === 1 ? 'show' : 'shows'}. Mark your current shows as watching from their detail screen.`
    : 'Nothing in Watching.';
}

export async function clearWatchHistory(t: Translate): Promise<string> {
  const counts = await clear('clear_watch_history', ['watchlist', 'watchLog']);
  if (counts === UNCOUNTED) return '';
  const { log_deleted: rows = 0, titles_reset: titles = 0 } = counts;
  if (!rows && !titles) return t('profile.destructive.results.nothingToClear');
  const counted = (noun: 'historyRows' | 'historyTitles', count: number) =>
    t(`profile.destructive.results.${noun}`, { count, total: count.toLocaleString() });
  return t('profile.destructive.results.historyCleared', {
    rows: counted('historyRows', rows),
    titles: counted('historyTitles', titles),
  });
}

export async function clearLibrary(t: Translate): Promise<string> {
  const counts = await clear('clear_library', ['watchlist', 'watchLog']);
  void clearBadge();
  if (counts === UNCOUNTED) return t('profile.destructive.results.libraryCleared');
  const parts = LIBRARY_PARTS.filter(([field]) => counts[field]).map(([field, text]) =>
    t(`profile.destructive.results.${text}`, { count: counts[field] }),
  );
  if (parts.length) return `${parts.join(t('common.listSeparator'))}.`;
  return Object.values(counts).some(Boolean)
    ? t('profile.destructive.results.libraryCleared')
    : t('profile.destructive.results.libraryAlreadyEmpty');
}
