import { createMatchedRating } from './matchedRating';
import { isLikelyAsianDrama } from './titleKind';

export type MdlRating = {
  score: string | null;
  votes: number | null;
  watchers: number | null;
  mdlId: number | null;
  slug: string | null;
  matched: boolean;
  skipped: boolean;
};

type Answer = {
  matched?: boolean;
  skipped?: boolean;
  rating?: number | string | null;
  votes?: number | null;
  watchers?: number | null;
  mdl_id?: number | null;
  slug?: string | null;
  error?: string | null;
};

const EMPTY: MdlRating = {
  score: null,
  votes: null,
  watchers: null,
  mdlId: null,
  slug: null,
  matched: false,
  skipped: false,
};

function toRating(answer: Answer): MdlRating {
  if (!answer.matched || answer.rating == null) return { ...EMPTY };
  const rating = Number(answer.rating);
  return {
    score: Number.isFinite(rating) ? rating.toFixed(1) : null,
    votes: answer.votes ?? null,
    watchers: answer.watchers ?? null,
    mdlId: answer.mdl_id ?? null,
    slug: answer.slug ?? null,
    matched: true,
    skipped: false,
  };
}

const client = createMatchedRating<Answer, MdlRating>({
  functionName: 'get-mdl-rating',
  covers: isLikelyAsianDrama,
  empty: EMPTY,
  toRating,
});

/** MyDramaList's score, for titles that look like dramas from East or Southeast Asia. */
export const getMdlRating = client.get;
export const getCachedMdlRating = client.cached;
