import { createMemoryCache } from '@/core/memoryCache';
import { supabase } from '@/core/supabase';

import { type RatedTitle, RATINGS_TTL_MS, titleKey } from './ratings';
import { genreIdsFromDetails, type TitleOrigin } from './titleKind';

export type RatedDetails = TitleOrigin & {
  title?: string;
  name?: string;
  original_title?: string;
  original_name?: string;
  release_date?: string | null;
  first_air_date?: string | null;
};

export type TitleWithDetails = RatedTitle & { details?: RatedDetails | null };

type Source<Answer, Rating> = {
  functionName: string;
  /** Whether a title is of the kind that the source rates. */
  covers: (title: TitleOrigin) => boolean;
  empty: Rating;
  toRating: (answer: Answer) => Rating;
};

/** The client of a rating source that has to find the title by its names first. */
export function createMatchedRating<
  Answer extends { error?: unknown; skipped?: boolean | null },
  Rating extends { skipped: boolean },
>({ functionName, covers, empty, toRating }: Source<Answer, Rating>) {
  const ratings = createMemoryCache<Rating>({ ttlMs: RATINGS_TTL_MS + 1 });
  const skipped = { ...empty, skipped: true };

  async function ask(title: TitleWithDetails, origin: TitleOrigin): Promise<Rating | null> {
    const details = title.details ?? {};
    const originalTitle = details.original_title || details.original_name || null;
    const { data, error } = await supabase.functions.invoke<Answer>(functionName, {
      body: {
        tmdb_id: title.tmdbId,
        media_type: title.mediaType,
        title: details.title || details.name || originalTitle,
        original_title: originalTitle,
        original_language: origin.original_language,
        genre_ids: origin.genre_ids,
        origin_country: origin.origin_country,
        release_date: details.release_date || details.first_air_date || null,
      },
    });
    if (error || !data || data.error) return null;
    return data.skipped ? skipped : toRating(data);
  }

  return {
    /** The title's rating; titles that the source does not cover are skipped without a call. */
    async get(title: TitleWithDetails): Promise<Rating> {
      if (!title.tmdbId || !title.mediaType) return { ...skipped };
      const held = ratings.get(titleKey(title));
      if (held) return held;
      const { details } = title;
      const origin: TitleOrigin = {
        genre_ids: genreIdsFromDetails(details),
        genres: details?.genres,
        origin_country: details?.origin_country ?? [],
        original_language: details?.original_language ?? null,
      };
      const rating = covers(origin) ? await ask(title, origin) : skipped;
      if (rating) ratings.set(titleKey(title), rating);
      return rating ?? { ...empty };
    },
    cached: (title: RatedTitle): Rating | undefined => ratings.get(titleKey(title)),
  };
}
