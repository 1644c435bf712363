import { supabase } from '@/core/backend/supabase';
import { listOf, numberOf, recordOf, textOf } from '@/core/values/jsonValues';
import { taste } from '@/i18n/en/taste';
import type { Translate } from '@/i18n/textKeys';

import { STEP_INDEX } from './wizard/selection';

export const AI_IDENTITY_THRESHOLD = 50;
const AI_PICKS_MIN_MATURITY = 30;
const AI_PICKS_HALF_MATURITY = 50;

/** One signal of the score. */
export type MaturityComponent = {
  key: string;
  /** The member tells it, or the backend learns it from the library. */
  track: 'told' | 'learned';
  /** The points it can add. */
  weight: number;
  have: number;
  target: number;
  locked: boolean;
  pct: number;
};

/** How well the backend knows the member's taste. */
export type TasteMaturity = {
  score: number;
  ceiling: number;
  toldScore: number;
  toldCeiling: number;
  learnedScore: number;
  learnedCeiling: number;
  components: MaturityComponent[];
};

/** The wizard step that raises a component, where there is one. */
const COMPONENT_STEPS = new Map(
  Object.entries({
    genres: STEP_INDEX.genres,
    providers: STEP_INDEX.providers,
    favorites: STEP_INDEX.titles,
    actors: STEP_INDEX.people,
    directors: STEP_INDEX.people,
    dealbreakers: STEP_INDEX.dealbreakers,
  }),
);

type ComponentMeta = { label: string; detail: string; step?: number };

const MATURITY_META = new Map<string, ComponentMeta>(
  Object.entries(taste.components).map(([key, texts]) => [
    key,
    { ...texts, step: COMPONENT_STEPS.get(key) },
  ]),
);

const READINESS_STEPS = [
  { key: 'watch', component: 'volume' },
  { key: 'rate', component: 'ratings' },
  { key: 'favourites', component: 'favorites' },
  { key: 'people', component: 'actors' },
] as const;

/** A malformed figure becomes 0. */
export function normalizeTasteMaturity(raw: unknown): TasteMaturity {
  const fields = recordOf(raw);
  return {
    score: numberOf(fields.score),
    ceiling: numberOf(fields.ceiling),
    toldScore: numberOf(fields.told_score),
    toldCeiling: numberOf(fields.told_ceiling),
    learnedScore: numberOf(fields.learned_score),
    learnedCeiling: numberOf(fields.learned_ceiling),
    components: listOf(fields.components)
      .map(recordOf)
      .map((component) => ({
        key: textOf(component.key),
        track: component.track === 'told' ? 'told' : 'learned',
        weight: numberOf(component.weight),
        have: numberOf(component.have),
        target: numberOf(component.target),
        locked: component.locked === true,
        pct: numberOf(component.pct),
      })),
  };
}

export async function fetchTasteMaturity(): Promise<TasteMaturity> {
  return normalizeTasteMaturity((await supabase.rpc('get_my_taste_maturity').throwOnError()).data);
}

export function maturityRatio({ score, ceiling }: TasteMaturity): number {
  return ceiling > 0 ? Math.min(1, score / ceiling) : 0;
}

/** A key that only the backend knows is its own label. */
function componentMeta(key: string): ComponentMeta {
  return MATURITY_META.get(key) ?? { label: key, detail: '' };
}

export function localizedComponentMeta(t: Translate, key: string): ComponentMeta {
  const { label, detail, step } = componentMeta(key);
  return {
    label: t(`taste.components.${key}.label`, { defaultValue: label }),
    detail: t(`taste.components.${key}.detail`, { defaultValue: detail }),
    step,
  };
}

/** The points that a component can still add. */
export function gainOf({ weight, pct }: MaturityComponent): number {
  return (weight * (100 - pct)) / 100;
}

/** The components that only the member can complete; the open ones by their gain. */
export function yourPart({ components }: TasteMaturity) {
  const told = components.filter(({ track, locked }) => track === 'told' && !locked);
  const remaining = told.filter(({ pct }) => pct < 100).sort((a, b) => gainOf(b) - gainOf(a));
  return { done: told.length - remaining.length, total: told.length, remaining };
}

export function nextActions(maturity: TasteMaturity, count = 3): MaturityComponent[] {
  return yourPart(maturity).remaining.slice(0, count);
}

export function localizedMaturityCopy(t: Translate, score: number): string {
  if (score >= AI_IDENTITY_THRESHOLD) return t('taste.maturity.copy.high');
  if (score >= 30) return t('taste.maturity.copy.mid');
  return t(score > 0 ? 'taste.maturity.copy.low' : 'taste.maturity.copy.none');
}

/** What share of the picks to expect from the AI, whatever it then sends. */
export function localizedAiShareCopy(t: Translate, score: number): string {
  if (score < AI_PICKS_MIN_MATURITY)
    return t('taste.picks.share.none', { threshold: AI_PICKS_MIN_MATURITY });
  if (score < AI_PICKS_HALF_MATURITY)
    return t('taste.picks.share.quarter', { threshold: AI_PICKS_HALF_MATURITY });
  return t('taste.picks.share.half');
}

export type TasteReadiness = ReturnType<typeof tasteReadiness>;

/** A member is getting started until the backend has learned half of what it can. */
export function tasteReadiness({ components, learnedScore, learnedCeiling }: TasteMaturity) {
  return {
    gettingStarted: learnedCeiling > 0 && learnedScore * 2 < learnedCeiling,
    steps: READINESS_STEPS.map(({ key, component }) => {
      const { have = 0, target = 0 } = components.find((entry) => entry.key === component) ?? {};
      return { key, step: componentMeta(component).step, have, target };
    }),
  };
}
