import type { AniListRating } from '@/catalog/aniListRating';
import type { MdlRating } from '@/catalog/mdlRating';
import type { RatingsDisplay } from '@/catalog/ratings';
import type { TmdbTitleDetails } from '@/catalog/tmdbRecords';
import type { OutsideRatings } from '@/detail/ratings/ratingEntries';

/** Without `outside` the ratings are still loading. */
export type RatingAnswers = {
  outside?: RatingsDisplay;
  aniList?: AniListRating;
  mdl?: MdlRating;
};

/** The ratings row's figures. TMDB's own rating stands in for a title that nobody else rates. */
export function ratingsToShow(
  { outside, aniList, mdl }: RatingAnswers,
  details: TmdbTitleDetails | null,
): OutsideRatings {
  const rated: OutsideRatings = {
    ...outside,
    anilist: aniList?.matched ? aniList.score : null,
    anilistVotes: aniList?.matched ? aniList.popularity : null,
    mdl: mdl?.matched ? mdl.score : null,
    mdlVotes: mdl?.matched ? mdl.votes : null,
  };
  const percentages = [rated.rtCritic, rated.rtAudience, rated.metacritic];
  const texts = [rated.imdb, rated.cinemascore, rated.letterboxd, rated.anilist, rated.mdl];
  const isRated = percentages.some((value) => value != null) || texts.some(Boolean);
  if (!outside || isRated || !details?.vote_average) return rated;
  return {
    ...rated,
    tmdb: details.vote_average.toFixed(1),
    tmdbVotes: details.vote_count || null,
  };
}
