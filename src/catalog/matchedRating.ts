import { supabase } from '@/core/backend/supabase';
import { createMemoryCache } from '@/core/loading/memoryCache';

import { type RatedTitle, RATINGS_TTL_MS } from './ratings';
import { titleKey } from './titleKey';
import { genreIdsFromDetails, type TitleOrigin } from './titleKind';

type RatedDetails = TitleOrigin & {
  title?: string;
  name?: string;
  original_title?: string;
  original_name?: string;
  release_date?: string | null;
  first_air_date?: string | null;
};

type TitleWithDetails = RatedTitle & { details?: RatedDetails | null };

type Source<Payload, Rating> = {
  functionName: string;
  /** Whether a title is of the kind that the source rates. */
  covers: (title: TitleOrigin) => boolean;
  empty: Rating;
  toRating: (payload: Payload) => Rating;
};

/** The fields by which a source without TMDB ids finds a title. */
export function matchingFacts({ tmdbId, mediaType, details }: TitleWithDetails) {
  const originalTitle = details?.original_title || details?.original_name || null;
  return {
    tmdb_id: tmdbId,
    media_type: mediaType,
    title: details?.title || details?.name || originalTitle,
    original_title: originalTitle,
    original_language: details?.original_language ?? null,
    genre_ids: genreIdsFromDetails(details),
    origin_country: details?.origin_country ?? [],
    release_date: details?.release_date || details?.first_air_date || null,
  };
}

/** The client of a rating source that has to find the title by its names first. */
export function createMatchedRating<
  Payload extends { error?: unknown; skipped?: boolean | null },
  Rating extends { skipped: boolean },
>({ functionName, covers, empty, toRating }: Source<Payload, Rating>) {
  const ratings = createMemoryCache<Rating>({ ttlMs: RATINGS_TTL_MS + 1 });
  const skipped = { ...empty, skipped: true };

  async function request(title: TitleWithDetails): Promise<Rating | null> {
    const { data, error } = await supabase.functions.invoke<Payload>(functionName, {
      body: matchingFacts(title),
    });
    if (error || !data || data.error) return null;
    return data.skipped ? skipped : toRating(data);
  }

  return {
    /** The title's rating; titles that the source does not cover are skipped without a call. */
    async get(title: TitleWithDetails): Promise<Rating> {
      if (!title.tmdbId || !title.mediaType) return { ...skipped };
      const cached = ratings.get(titleKey(title.mediaType, title.tmdbId));
      if (cached) return cached;
      const rating = covers(matchingFacts(title)) ? await request(title) : skipped;
      if (rating) ratings.set(titleKey(title.mediaType, title.tmdbId), rating);
      return rating ?? { ...empty };
    },
    cached: (title: RatedTitle): Rating | undefined =>
      ratings.get(titleKey(title.mediaType, title.tmdbId)),
  };
}
