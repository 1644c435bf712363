import AsyncStorage from '@react-native-async-storage/async-storage';

import { listOf, parseJson } from '@/core/jsonValues';
import { createQueue } from '@/core/queue';
import type { RouteName } from '@/core/routes';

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
};

const STORAGE_KEY = 'vondrel:recentSearches';
const MAX_ENTRIES = 15;

const enqueue = createQueue();

/** Newest first. Never rejects. */
export async function getRecentSearches(): Promise<RecentSearchEntry[]> {
  const stored = await AsyncStorage.getItem(STORAGE_KEY).catch(() => null);
  return listOf(parseJson(stored ?? ''));
}

/** Puts an entry first and returns the new list; null when it could not be stored. */
export function addRecentSearch(
  entry: Omit<RecentSearchEntry, 'savedAt'>,
): Promise<RecentSearchEntry[] | null> {
  return enqueue(async () => {
    const others = (await getRecentSearches()).filter(({ key }) => key !== entry.key);
    const entries = [{ ...entry, savedAt: Date.now() }, ...others].slice(0, MAX_ENTRIES);
    await AsyncStorage.setItem(STORAGE_KEY, JSON.stringify(entries));
    return entries;
  }).catch(() => null);
}

/** Never rejects. */
export function clearRecentSearches(): Promise<void> {
  return enqueue(() => AsyncStorage.removeItem(STORAGE_KEY)).catch(() => {});
}
