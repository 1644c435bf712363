import { getCurrentUserId } from '@/core/account/currentUser';
import { readAllPages } from '@/core/backend/bulkReads';
import type { Row } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import { translateToEnglish } from '@/i18n/i18n';

import {
  type AdvancedWatchStats,
  buildWatchStats,
  type StatsSelection,
  statsWindowStart,
} from './statsRules';

/** Of 1,000 rows each. Beyond that only the earliest rows count. */
const MAX_PAGES = 8;

function isTvEpisode(row: Pick<Row<'watch_log'>, 'media_type' | 'season' | 'episode'>): boolean {
  if (row.media_type) return row.media_type === 'tv';
  return row.season !== null && row.episode !== null;
}

/** When the user watched episodes, in milliseconds. */
async function fetchTvWatchLog(start: Date): Promise<number[]> {
  const userId = await getCurrentUserId();
  if (!userId) return [];
  const rows = await readAllPages(
    (from, to) =>
      supabase
        .from('watch_log')
        .select('watched_at, media_type, season, episode')
        .eq('user_id', userId)
        .gte('watched_at', start.toISOString())
        .order('watched_at', { nullsFirst: true })
        .order('id')
        .range(from, to),
    { maxPages: MAX_PAGES, pagesAtOnce: 4 },
  );
  return rows.filter(isTvEpisode).map((row) => Date.parse(row.watched_at!));
}

/** In English unless `t` is given. Rejects when the log can't be read: zeros would pass for figures. */
export async function getAdvancedWatchStats({
  weekOffset = 0,
  monthOffset = 0,
  t,
  language = 'en',
}: Partial<Omit<StatsSelection, 'now'>> = {}): Promise<AdvancedWatchStats> {
  const texts = t ? { t, language } : { t: translateToEnglish, language: 'en' };
  const selection = { weekOffset, monthOffset, now: new Date(), ...texts };
  return buildWatchStats(await fetchTvWatchLog(statsWindowStart(selection)), selection);
}
