import type { LibraryStatus } from '@/core/backend/database';
import { clamp } from '@/core/values/clamp';
import { localizedRewatchSubtitle } from '@/detail/statusLabels';
import type { Translate } from '@/i18n/textKeys';
import { MAX_REWATCHES } from '@/tracking/libraryRow';
import type { IconName } from '@/ui/iconName';

/** What a step does to the title; the sheet only calls it. */
export type JourneyActions = {
  onPlan?: () => void;
  onStartNow?: () => void;
  onCaughtUp?: () => void;
  onJumpToEpisode?: () => void;
  onFinished?: () => void;
  onRewatch?: () => void;
  onOnHold?: () => void;
  onDropped?: () => void;
  onReset?: () => void;
  onRemove?: () => void;
};

export type JourneyState = {
  /** "tv" by default; anything else is laid out as a film. */
  mediaType?: string;
  /** None for a title that is not tracked. */
  status?: LibraryStatus | null;
  /** The series still airs: then "completed" means caught up. */
  isOngoing?: boolean;
  /** A series in "watching" that counts as paused. */
  isPaused?: boolean;
  canRewatch?: boolean;
  /** Finished rewatch passes. */
  rewatchCycles?: number;
};

/** Every step with its icon and what it calls; its texts stand under the same key. */
const STEPS = {
  plan: ['bookmark-outline', 'onPlan'],
  startNow: ['play-outline', 'onStartNow'],
  caughtUp: ['checkmark-circle-outline', 'onCaughtUp'],
  jumpToEpisode: ['list-outline', 'onJumpToEpisode'],
  finished: ['checkmark-done-outline', 'onFinished'],
  watched: ['checkmark-done-outline', 'onFinished'],
  rewatching: ['refresh-outline', 'onRewatch'],
  rewatched: ['refresh-outline', 'onRewatch'],
  onHold: ['pause-outline', 'onOnHold'],
  dropped: ['close-circle-outline', 'onDropped'],
  resetProgress: ['trash-outline', 'onReset'],
  reset: ['trash-outline', 'onReset'],
  removeFromWatchlist: ['remove-circle-outline', 'onRemove'],
} as const satisfies Record<string, [IconName, keyof JourneyActions]>;

type StepKey = keyof typeof STEPS;

export type JourneyOption = {
  key: StepKey;
  icon: IconName;
  label: string;
  subtitle: string;
  action: keyof JourneyActions;
  /** The title is at this step now. */
  isCurrent: boolean;
  isDestructive: boolean;
  isDisabled: boolean;
};

type JourneyGroup = { heading: string | null; steps: JourneyOption[] };

const DESTRUCTIVE: StepKey[] = ['resetProgress', 'reset', 'removeFromWatchlist'];

function currentStep({ mediaType, status, isOngoing, isPaused }: JourneyState): StepKey | null {
  if (status === 'planned') return 'plan';
  if (mediaType !== 'tv') {
    return status === 'completed' || status === 'rewatching' ? 'watched' : null;
  }
  if (status === 'watching') return isPaused ? 'onHold' : 'startNow';
  if (status === 'completed') return isOngoing ? 'caughtUp' : 'finished';
  if (status === 'rewatching') return 'rewatching';
  if (status === 'on_hold') return 'onHold';
  return status === 'dropped' ? 'dropped' : null;
}

function rewatchSubtitle(t: Translate, state: JourneyState): string {
  const cycles = clamp(Number(state.rewatchCycles) || 0, 0, MAX_REWATCHES);
  return localizedRewatchSubtitle(t, {
    isTv: state.mediaType === 'tv',
    status: state.status,
    cycles,
    canRewatch: Boolean(state.canRewatch),
  });
}

/** The steps that fit a title, in their groups. A film has one group without a heading. */
export function journeyGroups(
  t: Translate,
  { mediaType = 'tv', ...rest }: JourneyState,
  canRemove: boolean,
): JourneyGroup[] {
  const state = { mediaType, ...rest };
  const current = currentStep(state);
  const step = (key: StepKey): JourneyOption => {
    const [icon, action] = STEPS[key];
    const isRewatch = action === 'onRewatch';
    return {
      key,
      icon,
      action,
      label: t(`showDetail.journey.${key}.label`),
      subtitle: isRewatch ? rewatchSubtitle(t, state) : t(`showDetail.journey.${key}.subtitle`),
      isCurrent: key === current,
      isDestructive: DESTRUCTIVE.includes(key),
      isDisabled: isRewatch && !state.canRewatch,
    };
  };
  const undo = (reset: StepKey): StepKey[] => {
    if (!state.status) return [];
    return canRemove ? [reset, 'removeFromWatchlist'] : [reset];
  };

  if (mediaType !== 'tv') {
    const keys: StepKey[] = ['plan', 'watched', 'rewatched', ...undo('reset')];
    return [{ heading: null, steps: keys.map(step) }];
  }
  const groups = {
    active: ['plan', 'startNow', 'caughtUp', 'jumpToEpisode'],
    finished: ['finished'],
    rewatching: ['rewatching'],
    onHold: ['onHold'],
    dropped: ['dropped'],
    undo: undo('resetProgress'),
  } satisfies Record<string, StepKey[]>;
  return (Object.keys(groups) as (keyof typeof groups)[])
    .filter((name) => groups[name].length > 0)
    .map((name) => ({
      heading: t(`showDetail.journey.sections.${name}`),
      steps: (groups[name] as StepKey[]).map(step),
    }));
}
