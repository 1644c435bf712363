import { titleKey } from '@/catalog/titleKey';
import type { MediaType } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import {
  listOf,
  numberOf,
  numberOrNull,
  recordOf,
  textOf,
  textOrNull,
} from '@/core/values/jsonValues';
import { requestAi } from '@/taste/aiRequest';
import type { MoodId } from '@/taste/vocabulary';

const PICK_COUNT = 12;

export type RecommendationItem = {
  source: 'crowd' | 'ai';
  /** The model's reason, in one line. */
  aiWhy: string | null;
  tmdbId: number;
  mediaType: MediaType;
  title: string;
  posterPath: string | null;
  year: string | null;
  /** Names, joined for display. */
  genres: string | null;
  runtime: number;
  trackers: number;
  starters: number;
  completions: number;
  /** Someone in it whom the member follows. */
  personName: string | null;
  crowdScore: number | null;
  crowdVotes: number;
  finishPct: number | null;
  genreHits: number;
};

export type RecommendationSet = {
  /** "signals": ranked by the member's taste; "crowd": by what members finish. */
  mode: 'crowd' | 'signals';
  mood: string | null;
  maturity: number;
  poolSize: number;
  items: RecommendationItem[];
  aiNote: string | null;
  /** The set could not be read. */
  hasFailed?: true;
};

export type AiPicks = { items: RecommendationItem[]; note: string | null };

function toItem(fields: Record<string, unknown>): RecommendationItem {
  return {
    source: 'crowd',
    aiWhy: null,
    tmdbId: numberOf(fields.tmdb_id),
    mediaType: fields.media_type === 'tv' ? 'tv' : 'movie',
    title: textOf(fields.title),
    posterPath: textOrNull(fields.poster_path),
    year: textOf(fields.year || null) || null,
    genres: textOrNull(fields.genres) || null,
    runtime: numberOf(fields.runtime),
    trackers: numberOf(fields.trackers),
    starters: numberOf(fields.starters),
    completions: numberOf(fields.completions),
    personName: textOrNull(fields.person_name),
    crowdScore: numberOrNull(fields.crowd_score),
    crowdVotes: numberOf(fields.crowd_votes),
    finishPct: numberOrNull(fields.finish_pct),
    genreHits: numberOf(fields.genre_hits),
  };
}

/** The AI service names its fields in camel case. */
function toAiItem(fields: Record<string, unknown>): RecommendationItem {
  const { tmdbId, mediaType, posterPath, aiWhy } = fields;
  const item = toItem({
    ...fields,
    tmdb_id: tmdbId,
    media_type: mediaType,
    poster_path: posterPath,
  });
  return { ...item, source: 'ai', aiWhy: textOrNull(aiWhy) };
}

const isShowable = ({ tmdbId, title }: RecommendationItem) => tmdbId > 0 && title !== '';

/** Anything malformed gives the empty set. */
export function normalizeRecommendations(raw: unknown): RecommendationSet {
  const fields = recordOf(raw);
  return {
    mode: fields.mode === 'signals' ? 'signals' : 'crowd',
    mood: textOrNull(fields.mood) || null,
    maturity: numberOf(fields.maturity),
    poolSize: numberOf(fields.pool_size),
    items: listOf(fields.items).map(recordOf).map(toItem).filter(isShowable),
    aiNote: null,
  };
}

/** Never fails: the set says whether it could be read. */
export async function fetchRecommendations(
  mood: MoodId,
  limit = PICK_COUNT,
): Promise<RecommendationSet> {
  const call = supabase.rpc('get_my_recommendations', { p_mood: mood, p_limit: limit });
  const { data } = await call;
  return data
    ? normalizeRecommendations(data)
    : { ...normalizeRecommendations({}), hasFailed: true };
}

/** Never fails: any error gives no picks, and malformed picks are dropped. */
export async function fetchAiPicks(mood: MoodId, locale: string | null): Promise<AiPicks> {
  const { body } = await requestAi('picks', { mood, locale });
  return {
    items: listOf(body.items).map(recordOf).map(toAiItem).filter(isShowable),
    note: textOrNull(body.note),
  };
}

/** Alternates between the lists; of a repeated title the first occurrence stays. */
function interleave(
  first: RecommendationItem[],
  second: RecommendationItem[],
): RecommendationItem[] {
  const byKey = new Map<string, RecommendationItem>();
  for (let index = 0; index < Math.max(first.length, second.length); index++) {
    for (const item of [first[index], second[index]]) {
      const key = item && titleKey(item.mediaType, item.tmdbId);
      if (key && !byKey.has(key)) byKey.set(key, item);
    }
  }
  return [...byKey.values()];
}

/** The crowd picks make room for as many as the model sent. */
export function mergeAiPicks(set: RecommendationSet, { items, note }: AiPicks): RecommendationSet {
  const crowd = set.items.slice(0, Math.max(PICK_COUNT - items.length, 0));
  return { ...set, items: interleave(crowd, items), aiNote: note };
}
