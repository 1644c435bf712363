import { supabase } from '@/core/backend/supabase';
import { isRecord, listOf, recordOf } from '@/core/values/jsonValues';

export const PLATFORM_OVERVIEW_SUBTITLE = 'Live totals and community activity across Vondrel.';

const COUNTERS = [
  'members',
  'active_members_30d',
  'new_members_30d',
  'returning_members_30d',
  'series_tracked',
  'movies_tracked',
  'lists_created',
  'watchlist_additions',
  'lists_followed',
  'users_followed',
  'votes',
  'comments',
  'reviews',
  'votes_30d',
  'comments_30d',
  'reviews_30d',
  'watchlist_actions_30d',
  'page_views_today',
  'page_views_week',
  'page_views_month',
  'unique_visitors_30d',
  'sessions_30d',
  'avg_pages_per_session',
  'members_growth_30d',
  'series_tracked_growth_30d',
  'movies_tracked_growth_30d',
  'lists_created_growth_30d',
  'watchlist_additions_growth_30d',
  'votes_growth_30d',
  'comments_growth_30d',
  'reviews_growth_30d',
] as const;

const PERCENTAGES = [
  'active_members_pct',
  'new_members_growth_pct',
  'page_views_week_growth_pct',
  'page_views_month_growth_pct',
  'unique_visitors_growth_pct',
  'sessions_growth_pct',
  'avg_pages_per_session_growth_pct',
] as const;

export type TopContentEntry = {
  entity_id: string;
  title: string;
  poster_path: string | null;
  views: number;
};

export type TopContent = Record<'movies' | 'tv' | 'lists', TopContentEntry[]>;

export type PlatformStats = Record<(typeof COUNTERS)[number], number> &
  Record<(typeof PERCENTAGES)[number], number | null> & { top_content: TopContent };

/** A received value as a finite number, or null. */
function toCount(value: unknown): number | null {
  const number = Array.isArray(value) ? NaN : Number(value);
  return Number.isFinite(number) ? number : null;
}

export function formatCount(value: unknown): string {
  return toCount(value)?.toLocaleString('en-US') ?? '—';
}

export function formatDecimal(value: unknown, digits = 1): string {
  const fraction = { minimumFractionDigits: digits, maximumFractionDigits: digits };
  return toCount(value)?.toLocaleString('en-US', fraction) ?? '—';
}

function formatPct(value: unknown, digits = 1): string | null {
  const number = toCount(value);
  return number === null ? null : `${number > 0 ? '+' : ''}${number.toFixed(digits)}%`;
}

export function formatGrowthDelta(value: unknown, suffix = '30 days'): string | null {
  return (toCount(value) ?? 0) > 0 ? `+${formatCount(value)} · ${suffix}` : null;
}

export function formatGrowthPct(value: unknown): string | null {
  const text = formatPct(value);
  return text === '0.0%' || text === '+0.0%' ? null : text;
}

function parseTopContent(value: unknown): TopContent {
  const lists = recordOf(value);
  const parse = (list: unknown) =>
    listOf(list)
      .filter(isRecord)
      .map((entry) => ({
        entity_id: String(entry.entity_id ?? ''),
        title: String(entry.title ?? 'Untitled'),
        poster_path: entry.poster_path ? String(entry.poster_path) : null,
        views: toCount(entry.views) ?? 0,
      }));
  return { movies: parse(lists.movies), tv: parse(lists.tv), lists: parse(lists.lists) };
}

export function normalizePlatformStats(row: unknown): PlatformStats | null {
  if (!isRecord(row)) return null;
  return Object.fromEntries([
    ...COUNTERS.map((name) => [name, toCount(row[name]) ?? 0]),
    ...PERCENTAGES.map((name) => [name, toCount(row[name])]),
    ['top_content', parseTopContent(row.top_content)],
  ]);
}

/** Throws the backend's error. */
export async function fetchPlatformStats(): Promise<PlatformStats | null> {
  const { data } = await supabase.rpc('get_platform_stats').throwOnError();
  return normalizePlatformStats(Array.isArray(data) ? data[0] : data);
}
