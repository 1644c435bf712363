import { createMatchedRating } from './matchedRating';
import { shouldCheckAniListRating } from './titleKind';

export type AniListRating = {
  score: string | null;
  popularity: number | null;
  anilistId: number | null;
  malId: number | null;
  matched: boolean;
  skipped: boolean;
};

type Payload = {
  matched?: boolean;
  skipped?: boolean;
  /** 0 to 100. */
  average_score?: number | null;
  popularity?: number | null;
  anilist_id?: number | null;
  mal_id?: number | null;
  error?: string | null;
};

const EMPTY: AniListRating = {
  score: null,
  popularity: null,
  anilistId: null,
  malId: null,
  matched: false,
  skipped: false,
};

const client = createMatchedRating<Payload, AniListRating>({
  functionName: 'get-anilist-rating',
  covers: shouldCheckAniListRating,
  empty: EMPTY,
  toRating: (payload) =>
    payload.matched && payload.average_score != null
      ? {
          score: (payload.average_score / 10).toFixed(1),
          popularity: payload.popularity ?? null,
          anilistId: payload.anilist_id ?? null,
          malId: payload.mal_id ?? null,
          matched: true,
          skipped: false,
        }
      : { ...EMPTY },
});

/** AniList's score, for titles that look like anime. */
export const getAniListRating = client.get;
export const getCachedAniListRating = client.cached;
