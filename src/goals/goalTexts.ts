import { twoDigits } from '@/core/values/twoDigits';
import { translateToEnglish } from '@/i18n/i18n';
import type { Translate } from '@/i18n/textKeys';

import {
  DIFFICULTY_OPTIONS,
  GOAL_TYPE_LIST,
  type GoalSubGoal,
  type GoalTypeInfo,
  goalTypeInfo,
  WEEK_START_OPTIONS,
} from './goalTypes';
import { GOAL_FILTER_KEYS, type GoalPeriod, type GoalPieKey } from './statistics';

/** Monday first, like a goal's day chart, whatever its week start. */
const GOAL_DAY_KEYS = ['mon', 'tue', 'wed', 'thu', 'fri', 'sat', 'sun'] as const;

const TARGET_KEYS = new Map<string, 'watchMovies' | 'watchEpisodes' | 'watchHours'>([
  ['movies', 'watchMovies'],
  ['episodes', 'watchEpisodes'],
  ['hours', 'watchHours'],
]);

function typeText(
  t: Translate,
  type: string,
  field: 'title' | 'subtitle' | 'unit' | 'unitSingular',
) {
  const known = goalTypeInfo(type);
  return known && t(`goals.types.${known.key}.${field}`);
}

export function localizedGoalTypeTitle(t: Translate, type: string): string {
  return typeText(t, type, 'title') ?? type;
}

function localizedGoalTypeSubtitle(t: Translate, type: string): string {
  return typeText(t, type, 'subtitle') ?? '';
}

export function localizedGoalTypeUnit(t: Translate, type: string, singular = false): string {
  return typeText(t, type, singular ? 'unitSingular' : 'unit') ?? type;
}

export function localizedGoalTypeList(t: Translate): GoalTypeInfo[] {
  return GOAL_TYPE_LIST.map((info) => ({
    ...info,
    title: localizedGoalTypeTitle(t, info.key),
    subtitle: localizedGoalTypeSubtitle(t, info.key),
    unit: localizedGoalTypeUnit(t, info.key),
    unitSingular: localizedGoalTypeUnit(t, info.key, true),
  }));
}

export function localizedWeekStartOptions(t: Translate) {
  return WEEK_START_OPTIONS.map(({ key }) => ({ key, label: t(`goals.weekStart.${key}`) }));
}

/** No screen offers these. @public */
export function localizedDifficultyOptions(t: Translate) {
  return DIFFICULTY_OPTIONS.map(({ key }) => ({ key, label: t(`goals.difficulty.${key}`) }));
}

/** No screen calls this. @public */
export function localizedGoalFilters(t: Translate) {
  return GOAL_FILTER_KEYS.map((key) => ({ key, label: localizedGoalFilterLabel(t, key) }));
}

export const localizedGoalFilterLabel = (t: Translate, key: GoalPeriod) =>
  t(`goals.filters.${key}`);
export const localizedPieTypeLabel = (t: Translate, key: GoalPieKey) => t(`goals.pieTypes.${key}`);
export const localizedGoalStatusCompleted = (t: Translate) => t('goals.status.completed');

export function localizedGoalDayLabels(t: Translate): string[] {
  return GOAL_DAY_KEYS.map((key) => t(`goals.days.${key}`));
}

/** To be read aloud: the Persian labels are single letters. */
export function localizedGoalDayNames(t: Translate): string[] {
  return GOAL_DAY_KEYS.map((key) => t(`stats.weekdays.${key}`));
}

export function localizedEncouragementCopy(t: Translate, pct: number): string {
  if (pct >= 1) return t('goals.encouragement.completed');
  if (pct >= 0.7) return t('goals.encouragement.great');
  if (pct >= 0.4) return t('goals.encouragement.momentum');
  return t(pct > 0 ? 'goals.encouragement.started' : 'goals.encouragement.waiting');
}

/** The same in English. No screen calls this. @public */
export const encouragementCopy = (pct: number) =>
  localizedEncouragementCopy(translateToEnglish, pct);

export function localizedSubGoalLabel(t: Translate, id: string, target: number): string {
  const key = id === 'show' ? 'finishShows' : TARGET_KEYS.get(id);
  return key ? t(`goals.subGoals.${key}`, { count: Math.max(1, target) }) : '';
}

export function localizedWatchTargetLabel(t: Translate, kind: string, count: number): string {
  const key = TARGET_KEYS.get(kind);
  return key ? t(`goals.targets.${key}`, { count: Math.max(1, count) }) : '';
}

export function localizedMediaKindLabel(t: Translate, mediaType?: string): string {
  return t(mediaType === 'movie' ? 'goals.media.movie' : 'goals.media.tvShow');
}

export function localizedMediaNoun(t: Translate, mediaType: string): string {
  return t(mediaType === 'movie' ? 'goals.media.movieNoun' : 'goals.media.showNoun');
}

export function localizedMediaNounPlural(t: Translate, mediaType: string): string {
  return t(mediaType === 'movie' ? 'goals.media.moviesNoun' : 'goals.media.showsNoun');
}

export function localizedPickerTitle(t: Translate, picker: { mode: string; mediaType: string }) {
  const isFilm = picker.mediaType === 'movie';
  if (picker.mode === 'add') return t(isFilm ? 'goals.picker.addMovies' : 'goals.picker.addShows');
  return t(isFilm ? 'goals.picker.selectMovie' : 'goals.picker.selectShow');
}

export function applySubGoalTargetUpdate(
  t: Translate,
  subGoals: GoalSubGoal[],
  id: string,
  target: number,
): GoalSubGoal[] {
  const change = { target: Math.max(1, target), label: localizedSubGoalLabel(t, id, target) };
  return subGoals.map((part) => (part.id === id ? { ...part, ...change } : part));
}

export function formatSeasonEpisode(point: { season: number; episode: number } | null): string {
  return point ? `S${twoDigits(point.season)}E${twoDigits(point.episode)}` : '—';
}
