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

type Payload = {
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

function toRating(payload: Payload): MdlRating {
  if (!payload.matched || payload.rating == null) return { ...EMPTY };
  const rating = Number(payload.rating);
  return {
    score: Number.isFinite(rating) ? rating.toFixed(1) : null,
    votes: payload.votes ?? null,
    watchers: payload.watchers ?? null,
    mdlId: payload.mdl_id ?? null,
    slug: payload.slug ?? null,
    matched: true,
    skipped: false,
  };
}

const client = createMatchedRating<Payload, MdlRating>({
  functionName: 'get-mdl-rating',
  covers: isLikelyAsianDrama,
  empty: EMPTY,
  toRating,
});

/** MyDramaList's score, for titles that look like dramas from East or Southeast Asia. */
export const getMdlRating = client.get;
export const getCachedMdlRating = client.cached;
