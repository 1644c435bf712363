import type { LibraryStatus } from '@/core/backend/database';
import type { Translate } from '@/i18n/textKeys';
import { MAX_REWATCHES } from '@/tracking/libraryRow';

type StatusTone = 'success' | 'gray' | 'danger';

/** TMDB's states of a series, each with the name of its text and its tone. */
const TV_STATUSES = new Map<string, [text: TvStatusText, tone: StatusTone]>([
  ['Returning Series', ['returning', 'success']],
  ['In Production', ['inProduction', 'success']],
  ['Planned', ['upcoming', 'gray']],
  ['Pilot', ['pilot', 'gray']],
  ['Ended', ['ended', 'gray']],
  ['Canceled', ['canceled', 'danger']],
]);

type TvStatusText = 'returning' | 'inProduction' | 'upcoming' | 'pilot' | 'ended' | 'canceled';

/** The label of a series' status; an unknown status keeps TMDB's text. */
export function localizedTvStatus(
  t: Translate,
  status: string | null | undefined,
): { label: string; tone: StatusTone } | null {
  if (!status) return null;
  const [text, tone] = TV_STATUSES.get(status) ?? [];
  return {
    label: text ? t(`showDetail.about.status.${text}`) : status,
    tone: tone ?? 'gray',
  };
}

type RewatchState = {
  isTv: boolean;
  status?: LibraryStatus | null;
  /** Finished passes, 0 to 5. */
  cycles: number;
  canRewatch: boolean;
};

/** The rewatch step's label for the passes so far. */
export function localizedRewatchSubtitle(
  t: Translate,
  { isTv, status, cycles, canRewatch }: RewatchState,
): string {
  const text = (name: 'inProgress' | 'again') =>
    cycles > 0
      ? t(`showDetail.journey.rewatchProgress.${name}Cycles`, { cycles })
      : t(`showDetail.journey.rewatchProgress.${name}`);
  if (isTv && status === 'rewatching') return text('inProgress');
  if (cycles >= MAX_REWATCHES) return t('showDetail.journey.rewatchProgress.maxReached');
  if (canRewatch || (!isTv && status === 'rewatching')) return text('again');
  return t('showDetail.journey.rewatchProgress.onceFirst');
}
