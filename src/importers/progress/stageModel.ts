import { clamp } from '@/core/values/clamp';
import type { ImportPlan } from '@/importers/tvtime/types';

const PHASE_ORDER = [
  'reading',
  'shows',
  'history',
  'movies',
  'lists',
  'comments',
  'finalize',
  'done',
] as const;

/** "ratings" and "watchlist" occur in a Trakt import only. */
export type ImportPhase = (typeof PHASE_ORDER)[number] | 'ratings' | 'watchlist';

export type ImportProgressEvent = { phase?: ImportPhase; done: number; total: number };

/** The callbacks that every import run takes. */
export type RunOptions = {
  onProgress?: (event: ImportProgressEvent) => void;
  /** Asked between batches. Nothing is rolled back. */
  shouldCancel?: () => boolean;
};

export type PhasedRunOptions = RunOptions & { onPhase?: (phase: ImportPhase) => void };

/** Each phase's share of the overall bar. */
const PHASE_WEIGHTS: Partial<Record<ImportPhase, number>> = {
  reading: 0.08,
  shows: 0.42,
  history: 0.16,
  movies: 0.26,
  lists: 0.05,
  comments: 0,
  finalize: 0.03,
};

export const IMPORT_STAGES = [
  { key: 'reading', title: 'Reading TV Time export' },
  { key: 'shows', title: 'Matching TV shows' },
  { key: 'history', title: 'Importing watch history' },
  { key: 'movies', title: 'Matching movies' },
  { key: 'lists', title: 'Importing lists & comments' },
  { key: 'finalize', title: 'Finalizing library' },
] as const;

export type ImportStage = {
  key: (typeof IMPORT_STAGES)[number]['key'];
  title: string;
  status: 'pending' | 'active' | 'done';
};

export type ImportCounters = ImportPlan & {
  showsDone: number;
  moviesDone: number;
  episodesDone: number;
};

/** Nothing that is still running is shown as fuller than this. */
export const RUNNING_CAP = 0.97;

function weightBefore(phase: ImportPhase): number {
  const position = PHASE_ORDER.findIndex((key) => key === phase);
  return PHASE_ORDER.slice(0, position).reduce((sum, key) => sum + (PHASE_WEIGHTS[key] ?? 0), 0);
}

const phaseWeight = (phase: ImportPhase) => PHASE_WEIGHTS[phase] || 0.05;

/** The overall fraction at some fraction of a phase. */
export function computeTargetProgress(phase: ImportPhase | null, fraction = 0): number {
  if (!phase || phase === 'done') return 1;
  const filled = clamp(fraction, 0, phase === 'finalize' ? 1 : RUNNING_CAP);
  return Math.min(0.99, weightBefore(phase) + phaseWeight(phase) * filled);
}

/** How far a phase seems to be while it reports no counts. */
export function simulatePhaseFrac(elapsedMs: number, phase: ImportPhase): number {
  const curve = (seconds: number, cap: number) =>
    Math.min(cap, 1 - Math.exp(-Math.max(0, elapsedMs) / 1000 / seconds));
  if (phase === 'reading') return curve(1.4, 0.92);
  const isShort = ['history', 'lists', 'comments', 'finalize'].includes(phase);
  return isShort ? curve(4.5, 0.9) : curve(8, 0.85);
}

/** With real counts, the simulation may pull the fraction a little ahead, never back. */
export function blendPhaseFrac(real: number, simulated: number, hasCounts: boolean): number {
  if (!hasCounts) return simulated;
  const pulled = Math.min(real + 0.04, 0.3 * simulated + 0.7 * real);
  return Math.min(RUNNING_CAP, Math.max(real, pulled));
}

/** Comments have no stage of their own. */
export const shownPhase = (phase: ImportPhase) => (phase === 'comments' ? 'lists' : phase);

export function stageStatus(
  stage: string,
  phase: ImportPhase,
  complete: boolean,
): ImportStage['status'] {
  if (complete) return 'done';
  const positionOf = (name: string) => IMPORT_STAGES.findIndex(({ key }) => key === name);
  const [own, current] = [positionOf(stage), Math.max(0, positionOf(shownPhase(phase)))];
  if (own < 0 || own > current) return 'pending';
  return own === current ? 'active' : 'done';
}

/** Seconds left at the pace so far; null while it is too early to tell. */
export function estimateRemainingSec(
  overall: number,
  startedAt: number,
  now = Date.now(),
): number | null {
  const fraction = clamp(overall, 0, 0.995);
  const elapsed = (now - startedAt) / 1000;
  if (fraction < 0.02 || elapsed < 1.5) return null;
  const rate = fraction / elapsed;
  return rate > 0.0001 ? (1 - fraction) / rate : null;
}

export function emptyCounters(): ImportCounters {
  return {
    showsDone: 0,
    showsTotal: 0,
    moviesDone: 0,
    moviesTotal: 0,
    episodesDone: 0,
    episodesTotal: 0,
  };
}

export function applyPlan(
  counters: ImportCounters,
  plan?: Partial<ImportPlan> | null,
): ImportCounters {
  return {
    ...counters,
    showsTotal: plan?.showsTotal ?? counters.showsTotal,
    moviesTotal: plan?.moviesTotal ?? counters.moviesTotal,
    episodesTotal: plan?.episodesTotal ?? counters.episodesTotal,
  };
}

const COUNTED: Partial<Record<ImportPhase, 'shows' | 'movies' | 'episodes'>> = {
  shows: 'shows',
  movies: 'movies',
  history: 'episodes',
};

export function applyProgressTick(
  counters: ImportCounters,
  event?: Partial<ImportProgressEvent> | null,
): ImportCounters {
  const next = { ...counters };
  const pair = event?.phase && COUNTED[event.phase];
  if (!pair) return next;
  next[`${pair}Done`] = event.done ?? counters[`${pair}Done`];
  next[`${pair}Total`] = event.total ?? counters[`${pair}Total`];
  return next;
}
