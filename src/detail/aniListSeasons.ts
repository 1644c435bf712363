import { matchingFacts } from '@/catalog/matchedRating';
import { titleKey } from '@/catalog/titleKey';
import { isLikelyAnime } from '@/catalog/titleKind';
import type { TmdbSeason, TmdbTitleDetails } from '@/catalog/tmdbRecords';
import { supabase } from '@/core/backend/supabase';
import { createMemoryCache } from '@/core/loading/memoryCache';
import {
  type AniListSeasonPart,
  buildAnimeDisplaySeasons,
  type ShownSeason,
} from '@/tracking/displaySeasons';

type Series = {
  tmdbId: number | null | undefined;
  mediaType: string | null | undefined;
  details: TmdbTitleDetails | null | undefined;
};

type PartsResponse = {
  matched?: boolean;
  skipped?: boolean | null;
  error?: unknown;
  parts?: AniListSeasonPart[] | null;
};

const parts = createMemoryCache<AniListSeasonPart[]>({ ttlMs: 1_800_000 });

async function requestParts(series: Series): Promise<AniListSeasonPart[]> {
  const { data, error } = await supabase.functions.invoke<PartsResponse>('get-anilist-seasons', {
    body: matchingFacts(series),
  });
  const isMatch = !error && data?.matched === true && !data.skipped && !data.error;
  return isMatch && Array.isArray(data.parts) ? data.parts : [];
}

/** The parts into which AniList splits an anime; empty for any other series and after any failure. */
async function fetchAniListSeasonParts(series: Series): Promise<AniListSeasonPart[]> {
  const { tmdbId, mediaType, details } = series;
  if (!tmdbId || mediaType !== 'tv' || !details) return [];
  const key = titleKey(series.mediaType, series.tmdbId);
  const cached = parts.get(key);
  if (cached) return cached;
  try {
    const found = isLikelyAnime(matchingFacts(series)) ? await requestParts(series) : [];
    parts.set(key, found);
    return found;
  } catch {
    return [];
  }
}

/** The seasons to show for a series: TMDB's, or AniList's parts of them where the counts fit. */
export async function resolveDisplaySeasons({
  tmdbSeasons,
  ...series
}: Series & { tmdbSeasons: TmdbSeason[] | null | undefined }): Promise<ShownSeason[]> {
  const seasons = (tmdbSeasons ?? []).filter((season) => season.season_number > 0);
  if (series.mediaType !== 'tv' || !series.details) return seasons;
  const found = await fetchAniListSeasonParts(series);
  if (!found.length) return seasons;
  return buildAnimeDisplaySeasons(seasons, found, { poster_path: series.details.poster_path });
}
