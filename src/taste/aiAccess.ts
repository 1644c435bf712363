import { getLocalUserId } from '@/core/account/currentUser';
import { supabase } from '@/core/backend/supabase';
import { createInFlight } from '@/core/loading/memoryCache';
import { numberOf, numberOrNull, recordOf } from '@/core/values/jsonValues';

type CountsByFeature = Partial<Record<string, number>>;

export type AiAccessState = {
  hasAccess: boolean;
  /** The taste pages are open even without AI access. */
  tastePublic: boolean;
  /** Requests a day; "default" stands for features without a key, "total" for all together. */
  limits: CountsByFeature;
  usedToday: CountsByFeature;
  usedTotal: number;
};

function countsOf(value: unknown): CountsByFeature {
  return Object.fromEntries(
    Object.entries(recordOf(value)).flatMap(([feature, raw]) => {
      const count = numberOrNull(raw ?? 0);
      return count === null ? [] : [[feature, count]];
    }),
  );
}

/** Home's taste card and its ask-AI buttons load together. */
const shareRead = createInFlight<AiAccessState>();

/** Throws when it cannot be read: a screen then keeps the answer it has. */
export async function readAiAccessState(): Promise<AiAccessState> {
  return shareRead(`${await getLocalUserId()}`, requestAiAccessState);
}

async function requestAiAccessState(): Promise<AiAccessState> {
  const { data, error } = await supabase.rpc('ai_access_state');
  if (error) throw error;
  const fields = recordOf(data);
  return {
    hasAccess: fields.has_access === true,
    tastePublic: fields.taste_public === true,
    limits: countsOf(fields.limits),
    usedToday: countsOf(fields.used_today),
    usedTotal: numberOf(fields.used_total),
  };
}

/** Throws like `readAiAccessState`. */
export async function fetchAskAiAccess(): Promise<boolean> {
  return (await readAiAccessState()).hasAccess;
}

export function canSeeTaste(state?: AiAccessState | null): boolean {
  return Boolean(state?.hasAccess || state?.tastePublic);
}

function limitForFeature({ limits }: AiAccessState, feature: string): number {
  return limits[feature] ?? limits.default ?? 0;
}

export function remainingForFeature(state: AiAccessState, feature: string): number {
  const ofFeature = limitForFeature(state, feature) - (state.usedToday[feature] ?? 0);
  const overall = (state.limits.total ?? Infinity) - state.usedTotal;
  return Math.max(0, Math.min(ofFeature, overall));
}
