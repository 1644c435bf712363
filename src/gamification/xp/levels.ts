import { clamp } from '@/core/values/clamp';
import { numberOf } from '@/core/values/jsonValues';

import { nonNegative } from './xpRules';

export type XpProgress = {
  total_xp: number;
  level: number;
  title: string;
  current_level_required_xp: number;
  /** Null at the highest level. */
  next_level_required_xp: number | null;
  xp_into_level: number;
  xp_to_next_level: number;
  level_span: number;
  /** From 0 to 1. */
  progress_pct: number;
  max_level: boolean;
};

export type PartialXpProgress = Pick<XpProgress, 'total_xp' | 'level' | 'title'> &
  Partial<XpProgress>;

type Level = { level: number; title: string; required_xp: number };

export type LevelConfigRow = Level & { is_active?: boolean };

type LevelTable = readonly (LevelConfigRow | null)[] | null | undefined;

export type LevelJourneyNode = Level & { status: 'completed' | 'current' | 'upcoming' };

export type LevelCardState = XpProgress & {
  journey: LevelJourneyNode[];
  next_level: number | null;
};

const FIRST_LEVEL: Level = { level: 1, title: 'Newcomer', required_xp: 0 };

export const NO_PROGRESS = { total_xp: 0, level: FIRST_LEVEL.level, title: FIRST_LEVEL.title };

/** In ascending order. */
function activeLevels(levels: LevelTable): Level[] {
  return (levels ?? [])
    .filter((row): row is LevelConfigRow => !!row && row.is_active !== false)
    .map(({ level, title, required_xp }) => ({ level, title, required_xp: numberOf(required_xp) }))
    .sort((one, other) => one.level - other.level);
}

const levelAbove = (level: number, levels: LevelTable) =>
  activeLevels(levels).find((row) => row.level > level);

/** The highest level whose requirement is met. */
function resolveLevelFromConfig(totalXp: unknown, levels: LevelTable): Level {
  const reached = activeLevels(levels).filter((row) => row.required_xp <= nonNegative(totalXp));
  return reached.at(-1) ?? FIRST_LEVEL;
}

export function computeXpProgress(totalXp: unknown, levels: LevelTable): XpProgress {
  const total = nonNegative(totalXp);
  const { level, title, required_xp: start } = resolveLevelFromConfig(total, levels);
  const next = levelAbove(level, levels);
  const span = next ? Math.max(1, next.required_xp - start) : 0;
  const into = clamp(total - start, 0, span || Infinity);
  return {
    total_xp: total,
    level,
    title,
    current_level_required_xp: start,
    next_level_required_xp: next?.required_xp ?? null,
    xp_into_level: into,
    xp_to_next_level: next ? nonNegative(next.required_xp - total) : 0,
    level_span: span,
    progress_pct: next ? Math.round((into / span) * 10_000) / 10_000 : 1,
    max_level: !next,
  };
}

/** The levels around the given one; at either end of the table the window extends the other way. */
export function buildLevelJourney(
  level: unknown,
  levels: LevelTable,
  { before = 3, after = 2 }: { before?: number; after?: number } = {},
): LevelJourneyNode[] {
  const rows = activeLevels(levels);
  if (rows.length === 0) {
    return [{ ...FIRST_LEVEL, level: Math.max(1, numberOf(level)), status: 'current' }];
  }
  const [lowest, highest] = [rows[0]!.level, rows.at(-1)!.level];
  const current = clamp(numberOf(level) || lowest, lowest, highest);
  const reach = Math.max(0, before + after);
  const end = Math.min(highest, Math.max(lowest, current - before) + reach);
  return rows
    .filter((row) => row.level >= end - reach && row.level <= end)
    .map((row) => ({
      ...row,
      status: row.level < current ? 'completed' : row.level > current ? 'upcoming' : 'current',
    }));
}

function normalizeProgress(progress: PartialXpProgress): XpProgress {
  const nextStart = progress.next_level_required_xp;
  return {
    total_xp: nonNegative(progress.total_xp),
    level: Math.max(1, numberOf(progress.level)),
    title: progress.title || FIRST_LEVEL.title,
    current_level_required_xp: numberOf(progress.current_level_required_xp),
    next_level_required_xp: nextStart == null ? null : Number(nextStart),
    xp_into_level: nonNegative(progress.xp_into_level),
    xp_to_next_level: nonNegative(progress.xp_to_next_level),
    level_span: nonNegative(progress.level_span),
    progress_pct: clamp(numberOf(progress.progress_pct), 0, 1),
    max_level: !!progress.max_level,
  };
}

/** With a level table only the total counts; without one the backend's figures are kept. */
export function buildLevelCardState(input: {
  progress?: PartialXpProgress | null;
  levels?: LevelTable;
  journeyBefore?: number;
  journeyAfter?: number;
}): LevelCardState {
  const { progress, levels, journeyBefore: before, journeyAfter: after } = input;
  const state = activeLevels(levels).length
    ? computeXpProgress(progress?.total_xp, levels)
    : normalizeProgress(progress ?? NO_PROGRESS);
  const nextLevel = levelAbove(state.level, levels)?.level ?? state.level + 1;
  return {
    ...state,
    journey: buildLevelJourney(state.level, levels, { before, after }),
    next_level: state.max_level ? null : nextLevel,
  };
}
