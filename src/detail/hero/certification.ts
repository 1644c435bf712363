import type { TmdbTitleDetails } from '@/catalog/tmdbRecords';
import type { MediaType } from '@/core/backend/database';

/** The age rating of a title: the American one, else the first that any country gives. */
export function getCertification(
  details: TmdbTitleDetails | null | undefined,
  mediaType: MediaType,
): string | null {
  const rated =
    mediaType === 'tv'
      ? details?.content_ratings?.results?.map(({ iso_3166_1: country, rating }) => ({
          country,
          rating,
        }))
      : details?.release_dates?.results?.map(
          ({ iso_3166_1: country, release_dates: releases }) => ({
            country,
            rating: releases.find(({ certification }) => certification)?.certification,
          }),
        );
  const american = rated?.find(({ country }) => country === 'US')?.rating;
  return american || rated?.find(({ rating }) => rating)?.rating || null;
}
