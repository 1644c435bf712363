import AsyncStorage from '@react-native-async-storage/async-storage';

import type { MediaType } from '@/core/backend/database';
import { recordOf } from '@/core/values/jsonValues';

const CACHE_KEYS: Record<MediaType, string> = {
  tv: 'tolvek:tvtime-name-cache-v2',
  movie: 'tolvek:tvtime-movie-cache-v3',
};
const OLDER_KEYS = [
  'tolvek:tvtime-name-cache',
  'tolvek:tvtime-movie-cache',
  'tolvek:tvtime-movie-cache-v2',
];

export type TitleMatchCacheEntry = {
  tmdbId: number;
  title: string;
  poster?: string | null;
  posterPath?: string | null;
  isAnime?: boolean;
  totalEpisodes?: number | null;
  totalEpisodesReliable?: boolean;
  /** The TheTVDB id that led to the match; missing after a search by name. */
  tvdbId?: number;
  /** What tells this title from others under the same key: a show's full name, a film's year. */
  storedFor?: string | null;
};

/** The matches of earlier imports by title key; null is a recorded miss. */
export async function loadMatchCache(mediaType: MediaType) {
  const stored = await AsyncStorage.getItem(CACHE_KEYS[mediaType])
    .then((text): unknown => JSON.parse(text ?? '{}'))
    .catch(() => null);
  // A map, because a title such as "Constructor" would find an object's built-in property.
  const entries = new Map(Object.entries(recordOf(stored))) as Map<
    string,
    TitleMatchCacheEntry | null
  >;
  let isChanged = false;
  return {
    get: (key: string) => entries.get(key),
    set(key: string, entry: TitleMatchCacheEntry | null): void {
      entries.set(key, entry);
      isChanged = true;
    },
    /** Never rejects; after a failure the next call tries again. */
    async save(): Promise<void> {
      if (!isChanged) return;
      isChanged = false;
      const text = JSON.stringify(Object.fromEntries(entries));
      await AsyncStorage.setItem(CACHE_KEYS[mediaType], text).catch(() => (isChanged = true));
    },
  };
}

export type MatchCache = Awaited<ReturnType<typeof loadMatchCache>>;

export function clearTvTimeMatchCache(): Promise<void> {
  return AsyncStorage.multiRemove([...Object.values(CACHE_KEYS), ...OLDER_KEYS]);
}
