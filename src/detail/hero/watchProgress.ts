import { MAX_REWATCHES } from '@/tracking/libraryRow';
import { clampShare, type InnerRing } from '@/ui/rings/statRings';

/** The colours of the first to the fifth rewatch pass. */
export const REWATCH_RING_COLORS = ['#7C6CF0', '#5B8DEF', '#3DCB82', '#FF8A3D', '#E5484D'];

export type WatchProgress = {
  watched?: number;
  total?: number;
  /** Episodes watched in the running rewatch pass. */
  rewatchWatched?: number;
  /** Above 0 while a rewatch pass is running. */
  rewatchTotal?: number | null;
  /** Finished rewatch passes. */
  rewatchCycles?: number;
};

type RewatchRing = Required<Pick<InnerRing, 'color'>> & { progress: number };

function within(value: unknown, most: number): number {
  return Math.min(most, Math.max(0, Number(value) || 0));
}

/** The figures of the progress card; null when there is nothing to measure against. */
export function watchProgress(progress: WatchProgress, otherColor: string) {
  const { total = 0, rewatchWatched = 0, rewatchTotal } = progress;
  if (!(total > 0)) return null;
  const watched = within(progress.watched, total);
  const cycles = within(progress.rewatchCycles, MAX_REWATCHES);
  const colorOf = (pass: number) => REWATCH_RING_COLORS[pass] ?? otherColor;
  const rings: RewatchRing[] = Array.from({ length: cycles }, (_, pass) => ({
    progress: 1,
    color: colorOf(pass),
  }));
  let badge = cycles > 0 ? `×${cycles}` : null;
  if (rewatchTotal != null && rewatchTotal > 0) {
    const share = clampShare(rewatchWatched / rewatchTotal);
    rings.push({ progress: share, color: colorOf(cycles) });
    badge = `${Math.round(share * 100)}%`;
  }
  return {
    watched,
    total,
    cycles,
    share: watched / total,
    percent: Math.round((watched / total) * 100),
    rings,
    badge: badge && { text: badge, color: colorOf(cycles) },
  };
}
