import type { StringDictionary, Translate } from '@/i18n/textKeys';

import {
  addDays,
  addMonths,
  addWeeks,
  localizedDayOfMonth,
  localizedFormatMonthYear,
  localizedFormatShortDate,
  localizedFormatWeekRange,
  localizedWeekdayShort,
  localizedWeekLabel,
  type Span,
  startOfMonth,
  startOfWeekMonday,
  weeksOfMonth,
} from './statsPeriods';

export type Insight = { title: string; body: string };
export type StatsBar = { label: string; sublabel?: string; value: number };
export type StatsLine = { key: string; label: string; values: number[] };

type StatsView = {
  dateRangeLabel: string;
  insight: Insight;
  canGoForward: boolean;
  canGoBack: true;
};

export type StatsPeriod = StatsView & {
  total: number;
  periodLabel: string;
  chartData: StatsBar[];
  /** The period before, the selected one, and the one before those two. */
  comparisons: { label: string; value: number; highlight?: true }[];
};

export type StatsCompare = StatsView & {
  lines: StatsLine[];
  comparePct: number;
  compareMessage: string;
};

export type AdvancedWatchStats = { week: StatsPeriod; month: StatsPeriod; compare: StatsCompare };

export type StatsSelection = {
  /** Whole weeks and months from the current ones: 0 or negative. */
  weekOffset: number;
  monthOffset: number;
  now: Date;
  t: Translate;
  language: string;
};

/** The compare view draws the weeks that every month has. */
export const COMPARED_WEEKS = 4;

const selectedWeek = ({ now, weekOffset }: StatsSelection) =>
  addWeeks(startOfWeekMonday(now), weekOffset);
const selectedMonth = ({ now, monthOffset }: StatsSelection) =>
  addMonths(startOfMonth(now), monthOffset);

/** From when the log is needed for all three views. */
export function statsWindowStart(selection: StatsSelection): Date {
  const forWeeks = addWeeks(selectedWeek(selection), -2);
  const forMonths = addMonths(selectedMonth(selection), -3);
  return forWeeks < forMonths ? forWeeks : forMonths;
}

/** In whole percent; any growth from zero is 100. */
export function pctChange(current: number, base: number): number {
  if (base === 0) return current > 0 ? 100 : 0;
  return Math.round(((current - base) * 100) / base) || 0;
}

function countEpisodesInRange(times: number[], span: Span): number {
  const [start, end] = [span.start.getTime(), span.end.getTime()];
  return times.filter((time) => time >= start && time < end).length;
}

type InsightName<Key = keyof StringDictionary['stats']['insights']> =
  Key extends `${infer Name}Title` ? Name : never;

function insight(t: Translate, name: InsightName, pct = 0): Insight {
  return {
    title: t(`stats.insights.${name}Title`),
    body: t(`stats.insights.${name}Body`, { pct: Math.abs(pct) }),
  };
}

type Counts = { total: number; last: number; before: number };

function localizedWeekInsight(t: Translate, { total, last }: Counts): Insight {
  const pct = pctChange(total, last);
  return insight(t, pct > 0 ? 'weekOnRoll' : pct < 0 ? 'weekRoom' : 'weekSteady', pct);
}

function localizedMonthInsight(t: Translate, { total, last, before }: Counts): Insight {
  if (total >= last && total >= before) return insight(t, 'monthRecord');
  const pct = pctChange(total, last);
  return insight(t, pct > 0 ? 'monthTrending' : 'monthSteady', pct);
}

function localizedPeriodLabel(t: Translate, key: keyof StringDictionary['stats']['periods']) {
  return t(`stats.periods.${key}`);
}

/** Counts the period that begins at `start` and the two before it. */
function countPeriods(times: number[], start: Date, add: typeof addWeeks): Counts {
  const count = (offset: number) =>
    countEpisodesInRange(times, { start: add(start, offset), end: add(start, offset + 1) });
  return { total: count(0), last: count(-1), before: count(-2) };
}

function periodSummary(t: Translate, unit: 'Week' | 'Month', offset: number, counts: Counts) {
  const periodLabel = localizedPeriodLabel(t, offset === 0 ? `this${unit}` : `selected${unit}`);
  const earliest = unit === 'Week' ? 'weekBefore' : 'monthBefore';
  return {
    total: counts.total,
    periodLabel,
    comparisons: [
      { label: localizedPeriodLabel(t, `last${unit}`), value: counts.last },
      { label: periodLabel, value: counts.total, highlight: true },
      { label: localizedPeriodLabel(t, earliest), value: counts.before },
    ],
    canGoForward: offset < 0,
    canGoBack: true,
  } satisfies Partial<StatsPeriod>;
}

function weekView(times: number[], selection: StatsSelection): StatsPeriod {
  const { t, language, weekOffset } = selection;
  const weekStart = selectedWeek(selection);
  const counts = countPeriods(times, weekStart, addWeeks);
  return {
    ...periodSummary(t, 'Week', weekOffset, counts),
    dateRangeLabel: localizedFormatWeekRange(weekStart, language),
    chartData: Array.from({ length: 7 }, (_, index) => {
      const start = addDays(weekStart, index);
      return {
        label: localizedWeekdayShort(t, start, language),
        sublabel: localizedDayOfMonth(start, language),
        value: countEpisodesInRange(times, { start, end: addDays(weekStart, index + 1) }),
      };
    }),
    insight: localizedWeekInsight(t, counts),
  };
}

function monthWeekBuckets(times: number[], monthStart: Date): number[] {
  const weeks = weeksOfMonth(monthStart).slice(0, COMPARED_WEEKS);
  return weeks.map((week) => countEpisodesInRange(times, week));
}

/** All three views from the times, in milliseconds, at which episodes were watched. */
export function buildWatchStats(times: number[], selection: StatsSelection): AdvancedWatchStats {
  const { t, language, monthOffset } = selection;
  const monthStart = selectedMonth(selection);
  const counts = countPeriods(times, monthStart, addMonths);
  const dateRangeLabel = localizedFormatMonthYear(monthStart, language);
  const comparePct = pctChange(counts.total, counts.last);
  const lines = [
    ['this', 'thisMonth'],
    ['last', 'lastMonth'],
    ['before', 'monthBefore'],
  ] as const;
  return {
    week: weekView(times, selection),
    month: {
      ...periodSummary(t, 'Month', monthOffset, counts),
      dateRangeLabel,
      chartData: weeksOfMonth(monthStart).map((week, index) => ({
        label: localizedWeekLabel(t, index),
        sublabel: localizedFormatShortDate(week.start, language),
        value: countEpisodesInRange(times, week),
      })),
      insight: localizedMonthInsight(t, counts),
    },
    compare: {
      dateRangeLabel,
      lines: lines.map(([key, label], monthsBack) => ({
        key,
        label: localizedPeriodLabel(t, label),
        values: monthWeekBuckets(times, addMonths(monthStart, -monthsBack)),
      })),
      comparePct,
      compareMessage: t(`stats.compare.${comparePct >= 0 ? 'ahead' : 'behind'}Message`),
      insight: insight(t, 'compareKeepGoing'),
      canGoForward: monthOffset < 0,
      canGoBack: true,
    },
  };
}

/** The top of the bar chart's scale and the values of its grid lines. */
export function barScale(values: number[]): { top: number; gridLines: number[] } {
  const max = Math.max(1, ...values);
  const step = max <= 6 ? 2 : max <= 12 ? 3 : Math.ceil(max / 4);
  const steps = Math.ceil(max / step);
  return { top: steps * step, gridLines: Array.from({ length: steps + 1 }, (_, n) => n * step) };
}
