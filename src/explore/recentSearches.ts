import { getLocalUserId } from '@/core/account/currentUser';
import { createQueue } from '@/core/async/queue';
import { deviceStorage } from '@/core/deviceStorage';
import type { RouteName } from '@/core/routes';
import { listOf, parseJson } from '@/core/values/jsonValues';

/** Something that the user opened from Explore. */
export type RecentSearchEntry = {
  key: string;
  title: string;
  posterPath: string | null;
  /** As displayed when it was recorded, so already translated. */
  subtitle: string;
  screen: RouteName;
  params: object;
  savedAt: number;
  /** Who opened it; an older entry has none. */
  userId?: string | null;
};

const STORAGE_KEY = 'vondrel:recentSearches';
const MAX_ENTRIES = 15;

const enqueue = createQueue();

/** Newest first. Never rejects. A session that ended by itself may have left another member's. */
export async function getRecentSearches(): Promise<RecentSearchEntry[]> {
  const stored = await deviceStorage.getItem(STORAGE_KEY).catch(() => null);
  const entries: RecentSearchEntry[] = listOf(parseJson(stored ?? ''));
  const viewer = await getLocalUserId();
  return entries.filter(({ userId = viewer }) => userId === viewer);
}

/** Puts an entry first and returns the new list. */
export function addRecentSearch(
  entry: Omit<RecentSearchEntry, 'savedAt' | 'userId'>,
): Promise<RecentSearchEntry[]> {
  return enqueue(async () => {
    const others = (await getRecentSearches()).filter(({ key }) => key !== entry.key);
    const opened = { ...entry, savedAt: Date.now(), userId: await getLocalUserId() };
    const entries = [opened, ...others].slice(0, MAX_ENTRIES);
    await deviceStorage.setItem(STORAGE_KEY, JSON.stringify(entries));
    return entries;
  });
}

/** Never rejects. */
export function clearRecentSearches(): Promise<void> {
  return enqueue(() => deviceStorage.removeItem(STORAGE_KEY));
}
