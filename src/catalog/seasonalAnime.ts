import type { MediaType } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import { logWarning } from '@/core/log';
import { clamp } from '@/core/values/clamp';

const SEASON_LABELS = { WINTER: 'Winter', SPRING: 'Spring', SUMMER: 'Summer', FALL: 'Fall' };
const SEASONS = Object.keys(SEASON_LABELS) as AnimeSeason[];
const MAX_PER_PAGE = 50;

type AnimeSeason = keyof typeof SEASON_LABELS;

export type SeasonalAnimeItem = {
  /** Missing until the entry is matched to a TMDB title. */
  tmdb_id?: number | null;
  media_type?: MediaType;
  /** AniList's format; "MOVIE" marks a film. */
  format?: string | null;
  title?: string | null;
  title_english?: string | null;
  title_romaji?: string | null;
  name?: string | null;
  year?: number | null;
  poster_path?: string | null;
  first_air_date?: string | null;
  original_language?: string | null;
  episodes?: number | null;
  studio?: string | null;
};

export type SeasonalAnimePage = {
  season: AnimeSeason;
  year: number;
  label: string;
  page: number;
  hasMore: boolean;
  total: number | null;
  items: SeasonalAnimeItem[];
  fromCache: boolean;
};

type Options = {
  season?: string;
  year?: number;
  page?: number;
  perPage?: number;
  forceRefresh?: boolean;
};

type Payload = {
  items?: unknown;
  has_next_page?: boolean;
  total?: number | null;
  from_cache?: boolean;
  error?: string;
};

function currentAnimeSeason(date = new Date()) {
  return { season: SEASONS[Math.floor(date.getMonth() / 3)]!, year: date.getFullYear() };
}

function seasonLabel(season: string, year: number): string {
  return `${SEASON_LABELS[season as AnimeSeason] ?? season} ${year}`;
}

async function readStoredPage(season: string, year: number, page: number): Promise<Payload | null> {
  const { data, error } = await supabase
    .from('anime_seasonal_page_cache')
    .select('items, has_next_page, total')
    .match({ season, season_year: year, page })
    .maybeSingle();
  if (error) logWarning('[animeSeasonal] page cache read failed:', error);
  return Array.isArray(data?.items) && data.items.length > 0 ? { ...data, from_cache: true } : null;
}

/** A page of a broadcast season, by default the current one. Throws when no stored page stands in. */
export async function getSeasonalAnime(options: Options = {}): Promise<SeasonalAnimePage> {
  const current = currentAnimeSeason();
  const season = SEASONS.find((name) => name === options.season) ?? current.season;
  const year = Number.isFinite(options.year) ? Number(options.year) : current.year;
  const page = Math.max(1, options.page || 1);
  const { data, error } = await supabase.functions.invoke<Payload>('get-anilist-seasonal', {
    body: {
      season,
      year,
      page,
      per_page: clamp(options.perPage || 30, 1, MAX_PER_PAGE),
      force_refresh: !!options.forceRefresh,
    },
  });
  const payload = data && !data.error ? data : await readStoredPage(season, year, page);
  if (!payload) throw error ?? new Error(data?.error ?? 'The seasonal list sent no response.');
  return {
    season,
    year,
    label: seasonLabel(season, year),
    page,
    hasMore: !!payload.has_next_page,
    total: payload.total ?? null,
    items: Array.isArray(payload.items) ? payload.items : [],
    fromCache: !!payload.from_cache,
  };
}
