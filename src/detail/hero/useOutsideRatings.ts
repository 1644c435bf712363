import { useEffect, useState } from 'react';

import { getAniListRating, getCachedAniListRating } from '@/catalog/aniListRating';
import { getCachedMdlRating, getMdlRating } from '@/catalog/mdlRating';
import { getCachedRatings, getRatings } from '@/catalog/ratings';
import type { MediaType, TmdbTitleDetails } from '@/catalog/tmdbRecords';

import { type RatingAnswers, ratingsToShow } from './ratingsToShow';

type Title = { tmdbId: number; mediaType: MediaType; details: TmdbTitleDetails | null };

/** What is held of a title's ratings, so that a page seen a moment ago shows them at once. */
function heldRatings({ tmdbId, mediaType }: Title): RatingAnswers {
  const title = { tmdbId, mediaType };
  return {
    outside: getCachedRatings(title),
    aniList: getCachedAniListRating(title),
    mdl: getCachedMdlRating(title),
  };
}

/** The ratings of other services, ready for the ratings row. They are asked for once details are there. */
export function useOutsideRatings({ tmdbId, mediaType, details }: Title) {
  const [answers, setAnswers] = useState(() => heldRatings({ tmdbId, mediaType, details }));

  useEffect(() => {
    if (!details) return;
    const title = { tmdbId, mediaType, details };
    const releaseDate = details.release_date || details.first_air_date || null;
    let isWanted = true;
    void Promise.all([
      getRatings({ tmdbId, mediaType, releaseDate }),
      getAniListRating(title),
      getMdlRating(title),
    ]).then(([outside, aniList, mdl]) => {
      if (isWanted) setAnswers({ outside, aniList, mdl });
    });
    return () => {
      isWanted = false;
    };
  }, [tmdbId, mediaType, details]);

  return { isLoading: !answers.outside, shown: ratingsToShow(answers, details) };
}
