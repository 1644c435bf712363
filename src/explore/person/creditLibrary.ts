import { titleKey } from '@/catalog/titleKey';
import { getLocalUserId } from '@/core/account/currentUser';
import { queryInChunks } from '@/core/backend/bulkReads';
import type { LibraryStatus } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import { type LibraryChange, readBesideWrites } from '@/tracking/libraryChanges';
import type { LibraryRow } from '@/tracking/libraryRow';

import type { PersonCredit } from './credits';

export type CreditLibraryState = {
  status: LibraryStatus | null;
  isFavorite: boolean;
  watchedCount: number;
  totalEpisodes: number;
};

/** By the credit's key. */
export type CreditLibrary = ReadonlyMap<string, CreditLibraryState>;

export type CreditLibrarySummary = ReturnType<typeof summarizeLibrary>;

const IDS_PER_REQUEST = 200;

type StateColumns = Pick<
  LibraryRow,
  'tmdb_id' | 'media_type' | 'status' | 'is_favorite' | 'watched_count' | 'total_episodes'
>;

const entryOf = (row: StateColumns): [string, CreditLibraryState] => [
  titleKey(row.media_type, row.tmdb_id),
  {
    status: row.status,
    isFavorite: !!row.is_favorite,
    watchedCount: row.watched_count ?? 0,
    totalEpisodes: row.total_episodes ?? 0,
  },
];

/** Merges a write into the state of the credits. */
export function mergeLibraryState(
  library: CreditLibrary,
  { written = [], removedTitles = [] }: LibraryChange,
): CreditLibrary {
  const merged = new Map([...library, ...written.map(entryOf)]);
  for (const title of removedTitles) {
    merged.delete(titleKey(title.media_type, title.tmdb_id));
  }
  return merged;
}

/** Which of the credits the user's library holds. */
export const fetchLibraryState = (credits: PersonCredit[]): Promise<CreditLibrary> =>
  readBesideWrites(() => readLibraryState(credits), mergeLibraryState);

async function readLibraryState(credits: PersonCredit[]): Promise<CreditLibrary> {
  const userId = await getLocalUserId();
  if (!userId) return new Map();
  const rows = await queryInChunks(
    credits.map((credit) => credit.tmdbId),
    (ids) =>
      supabase
        .from('watchlist')
        .select('tmdb_id, media_type, status, is_favorite, watched_count, total_episodes')
        .eq('user_id', userId)
        .in('tmdb_id', ids),
    IDS_PER_REQUEST,
  );
  return new Map(rows.map(entryOf));
}

export function summarizeLibrary(credits: Pick<PersonCredit, 'key'>[], library: CreditLibrary) {
  const held = credits.flatMap((credit) => library.get(credit.key) ?? []);
  const withStatus = (status: LibraryStatus) => held.filter((state) => state.status === status);
  const shares = withStatus('watching')
    .filter((state) => state.totalEpisodes > 0)
    .map((state) => Math.min(1, state.watchedCount / state.totalEpisodes));
  return {
    watched: withStatus('completed').length,
    watching: withStatus('watching').length,
    watchlist: withStatus('planned').length,
    favorites: held.filter((state) => state.isFavorite).length,
    watchingProgress: shares.length ? shares.reduce((a, b) => a + b) / shares.length : null,
  };
}
