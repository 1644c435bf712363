import type { Translate } from '@/i18n/textKeys';
import { formatCompact } from '@/ui/formatCompact';

type Maybe<Value> = Value | null | undefined;

/** The outside ratings of a title, rounded. What is null or missing has no cell; 0 does. */
export type OutsideRatings = {
  imdb?: Maybe<string>;
  imdbVotes?: Maybe<number>;
  /** Shown only when there is no rating of IMDb. */
  tmdb?: Maybe<string>;
  tmdbVotes?: Maybe<number>;
  anilist?: Maybe<string>;
  anilistVotes?: Maybe<number>;
  mdl?: Maybe<string>;
  mdlVotes?: Maybe<number>;
  /** In percent. */
  rtCritic?: Maybe<number>;
  rtAudience?: Maybe<number>;
  metacritic?: Maybe<number>;
  /** A letter grade. */
  cinemascore?: Maybe<string>;
  /** 0 to 5. */
  letterboxd?: Maybe<string>;
};

type RatingSource =
  | 'imdb'
  | 'tmdb'
  | 'anilist'
  | 'mdl'
  | 'rtCritic'
  | 'rtAudience'
  | 'metacritic'
  | 'cinemascore'
  | 'letterboxd';

/** One cell of the ratings row. */
export type RatingEntry = {
  key: RatingSource;
  value: string;
  label: string;
  /** The value is shown in the logo, not beside it. */
  valueInBadge?: boolean;
};

const has = (value: unknown) => value != null;

/** The text under a value: how many voted, else the name of the source. */
export function votesLabel(t: Translate, votes: Maybe<number>, source: string): string {
  if (votes == null) return source;
  if (votes === 1) return t('showDetail.ratings.votes', { count: votes });
  return t('showDetail.ratings.votesFormatted', { count: formatCompact(votes) });
}

function usersLabel(t: Translate, users: Maybe<number>, source: string): string {
  if (users == null) return source;
  if (users === 1) return t('showDetail.ratings.users', { count: users });
  return t('showDetail.ratings.usersFormatted', { count: formatCompact(users) });
}

/** The cells of the sources that rate a title, in their fixed order. */
export function ratingEntries(t: Translate, ratings: OutsideRatings): RatingEntry[] {
  const { imdb, tmdb, anilist, mdl, rtCritic, rtAudience, metacritic, cinemascore, letterboxd } =
    ratings;
  const cells: [isShown: boolean, entry: RatingEntry][] = [
    [has(imdb), { key: 'imdb', value: `${imdb}`, label: votesLabel(t, ratings.imdbVotes, 'IMDb') }],
    [
      !has(imdb) && has(tmdb),
      { key: 'tmdb', value: `${tmdb}`, label: votesLabel(t, ratings.tmdbVotes, 'TMDB') },
    ],
    [
      has(anilist),
      {
        key: 'anilist',
        value: `${anilist}`,
        label: usersLabel(t, ratings.anilistVotes, 'AniList'),
      },
    ],
    [
      has(mdl),
      { key: 'mdl', value: `${mdl}`, label: usersLabel(t, ratings.mdlVotes, 'MyDramaList') },
    ],
    [
      has(rtCritic),
      { key: 'rtCritic', value: `${rtCritic}%`, label: t('showDetail.ratings.critics') },
    ],
    [
      has(rtAudience),
      { key: 'rtAudience', value: `${rtAudience}%`, label: t('showDetail.ratings.audience') },
    ],
    [has(metacritic), { key: 'metacritic', value: `${metacritic}`, label: 'Metacritic' }],
    [
      has(cinemascore),
      { key: 'cinemascore', value: `${cinemascore}`, label: 'CinemaScore', valueInBadge: true },
    ],
    [has(letterboxd), { key: 'letterboxd', value: `${letterboxd}/5`, label: 'Letterboxd' }],
  ];
  return cells.flatMap(([isShown, entry]) => (isShown ? [entry] : []));
}
