import type { SeasonalAnimeItem } from '@/catalog/seasonalAnime';
import { resolveSeasonalTmdb } from '@/catalog/seasonalMatch';
import { captureUser } from '@/core/account/userChange';
import type { MediaType } from '@/core/backend/database';
import { logWarning } from '@/core/log';

import { addPlannedRow } from './libraryWrites';
import {
  type PlanToWatchResult,
  removeIfPlanned,
  seriesColumns,
  toMediaType,
  toPlanResult,
} from './planToWatch';
import { getTrackedTmdbIds } from './trackedTitles';

// No screen uses these.

type Matched = SeasonalAnimeItem & { tmdb_id: number };

/** `item` is the entry with its TMDB match. */
type SeasonalResult = PlanToWatchResult & { item?: Matched };

const failure = (message: string): SeasonalResult => ({ ok: false, error: new Error(message) });

const keyOf = (userId: string, item: Matched) => ({
  user_id: userId,
  tmdb_id: item.tmdb_id,
  media_type: toMediaType(item.media_type),
});

/** The TMDB ids of those entries that the library holds. Throws. */
export async function getTrackedSeasonalIds(items: SeasonalAnimeItem[]): Promise<Set<number>> {
  const read = (type: MediaType) =>
    getTrackedTmdbIds(
      items.flatMap((item) => (toMediaType(item.media_type) === type && item.tmdb_id) || []),
      type,
    );
  const [series, films] = await Promise.all([read('tv'), read('movie')]);
  return new Set([...series, ...films]);
}

async function columnsOf(item: Matched) {
  const date = item.first_air_date || null;
  if (item.media_type === 'movie') return { total_episodes: 1, release_date: date };
  const columns = await seriesColumns(item.tmdb_id).catch((error) => {
    logWarning('[animeSeasonal] episode count failed:', error);
    return { total_episodes: 1 };
  });
  return {
    ...columns,
    total_episodes: item.episodes && item.episodes > 0 ? item.episodes : columns.total_episodes,
    network: item.studio || null,
    first_air_date: date,
    first_air_year: item.year,
  };
}

export async function addSeasonalToWatchlist(entry: SeasonalAnimeItem): Promise<SeasonalResult> {
  const isSameUser = captureUser();
  const item = await resolveSeasonalTmdb(entry);
  if (!isSameUser()) return failure('Not signed in.');
  if (!item) return failure("Couldn't match this title yet. Open it from search instead.");
  const result = await toPlanResult('[animeSeasonal] add failed:', async (userId) => {
    const row = {
      ...keyOf(userId, item),
      title: item.title ?? undefined,
      poster_path: item.poster_path,
      watched_episodes: [],
      watched_count: 0,
      original_language: item.original_language || 'ja',
      ...(await columnsOf(item)),
    };
    return addPlannedRow(row, { bump: false });
  });
  return result.ok ? { ...result, item } : result;
}

/** Like `removeTitleFromPlanToWatch`, it leaves a title in any other status alone. */
export async function removeSeasonalFromWatchlist(
  entry: SeasonalAnimeItem,
): Promise<SeasonalResult> {
  const isSameUser = captureUser();
  const item = await resolveSeasonalTmdb(entry);
  if (!isSameUser()) return failure('Not signed in.');
  if (!item) return failure("Couldn't match this title yet.");
  const result = await toPlanResult('[animeSeasonal] remove failed:', (userId) =>
    removeIfPlanned(keyOf(userId, item), { bump: false }),
  );
  return result.ok ? { ...result, item } : result;
}
