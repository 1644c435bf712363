import { titleKey } from '@/catalog/titleKey';
import type { MediaType } from '@/core/backend/database';
import { recordOf } from '@/core/values/jsonValues';
import { taste } from '@/i18n/en/taste';
import type { Translate } from '@/i18n/textKeys';
import { MIN_FAVORITES, MIN_GENRES, sanitizeDealbreakers } from '@/taste/vocabulary';

export type TitlePick = {
  tmdbId: number;
  mediaType: MediaType;
  title: string;
  posterPath: string | null;
  /** The answer to "Seen it?": true makes a favourite, false a planned title. */
  watched?: boolean;
};

export const pickKey = ({ mediaType, tmdbId }: TitlePick) => titleKey(mediaType, tmdbId);

export type PersonPick = {
  tmdbId: number;
  name: string;
  profilePath: string | null;
  role: 'actor' | 'director' | null;
};

export const personKey = ({ tmdbId }: PersonPick) => String(tmdbId);

/** Each list is edited by the wizard step of its name. */
export type TasteSelection = {
  genres: string[];
  providers: string[];
  titles: TitlePick[];
  people: PersonPick[];
  dealbreakers: string[];
};

export type SelectionProps = {
  selection: TasteSelection;
  setSelection: (update: (current: TasteSelection) => TasteSelection) => void;
};

export type TasteStep = { id: keyof TasteSelection; title: string; subtitle: string; min: number };

export type TasteFinishBlocker = {
  /** "pick": too few picks; "seen": titles lack the answer to "Seen it?". */
  kind: 'pick' | 'seen';
  /** Within the steps in use. */
  stepIndex: number;
  step: TasteStep;
  missing: number;
};

function step(id: TasteStep['id'], min = 0): TasteStep {
  const { title, subtitle } = taste.wizard.steps[id];
  return { id, title, subtitle, min };
}

export const TASTE_STEPS = [
  step('genres', MIN_GENRES),
  step('providers'),
  step('titles', MIN_FAVORITES),
  step('people'),
  step('dealbreakers'),
];

/** The positions in `TASTE_STEPS`, by which the wizard is opened at a step. */
export const STEP_INDEX = { genres: 0, providers: 1, titles: 2, people: 3, dealbreakers: 4 };

const SHORT_TASTE_STEP_IDS = ['genres', 'titles'];

export function shortTasteSteps(): TasteStep[] {
  return TASTE_STEPS.filter(({ id }) => SHORT_TASTE_STEP_IDS.includes(id));
}

export function emptyTasteSelection(): TasteSelection {
  return { genres: [], providers: [], titles: [], people: [], dealbreakers: [] };
}

/** The list without the value if it holds it, else with the value at its end. */
export function toggle<Value>(list: Value[], value: Value): Value[] {
  return list.includes(value) ? list.filter((entry) => entry !== value) : [...list, value];
}

export function stepCount(selection: TasteSelection, id: TasteStep['id']): number {
  return selection[id].length;
}

export function isStepSatisfied(selection: TasteSelection, { id, min }: TasteStep): boolean {
  return stepCount(selection, id) >= min;
}

function unansweredTitles({ titles }: TasteSelection): TitlePick[] {
  return titles.filter(({ watched }) => typeof watched !== 'boolean');
}

export function partitionTitlePicks({ titles }: Pick<TasteSelection, 'titles'>) {
  return {
    favorites: titles.filter(({ watched }) => watched === true),
    planned: titles.filter(({ watched }) => watched === false),
  };
}

export function finishBlockers(
  selection: TasteSelection,
  steps = TASTE_STEPS,
): TasteFinishBlocker[] {
  const titlesIndex = Math.max(
    0,
    steps.findIndex(({ id }) => id === 'titles'),
  );
  const blockers: TasteFinishBlocker[] = [
    ...steps.map((step, stepIndex) => ({
      kind: 'pick' as const,
      stepIndex,
      step,
      missing: step.min - stepCount(selection, step.id),
    })),
    {
      kind: 'seen',
      stepIndex: titlesIndex,
      step: steps[titlesIndex]!,
      missing: unansweredTitles(selection).length,
    },
  ];
  return blockers.filter(({ missing }) => missing > 0);
}

export function canFinish(selection: TasteSelection): boolean {
  return finishBlockers(selection).length === 0;
}

/** The first run stores its answers in the same column, under another flow. */
export function isTasteWizardComplete(preferences: unknown): boolean {
  const { flow, completed_at } = recordOf(preferences);
  return flow === 'taste_wizard' && typeof completed_at === 'string';
}

/** What `profiles.onboarding_preferences` holds after the wizard. */
export function buildPreferencesPayload(selection: TasteSelection, now = new Date()) {
  return {
    flow: 'taste_wizard',
    genres: selection.genres,
    providers: selection.providers,
    favorites: selection.titles.map((pick) => ({
      id: pick.tmdbId,
      mediaType: pick.mediaType,
      title: pick.title,
      poster_path: pick.posterPath,
      watched: pick.watched === true,
    })),
    people: selection.people.map((pick) => ({
      id: pick.tmdbId,
      name: pick.name,
      profile_path: pick.profilePath,
      role: pick.role,
    })),
    dealbreakers: sanitizeDealbreakers(selection.dealbreakers),
    completed_at: now.toISOString(),
  };
}

export function localizedStep(t: Translate, step: TasteStep): TasteStep {
  const key = `taste.wizard.steps.${step.id}` as const;
  return { ...step, title: t(`${key}.title`), subtitle: t(`${key}.subtitle`) };
}

export function localizedBlocker(t: Translate, blocker: TasteFinishBlocker): string {
  const count = blocker.missing;
  if (blocker.kind === 'seen') return t('taste.wizard.seenItAnswer', { count });
  const noun = t(`taste.wizard.steps.${blocker.step.id}.noun`, { count });
  return t('taste.wizard.blockerPick', { count, noun });
}
