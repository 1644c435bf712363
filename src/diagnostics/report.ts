import { requireUserId } from '@/core/account/currentUser';
import { supabase } from '@/core/backend/supabase';
import { randomId } from '@/core/values/randomId';
import { writeOrConfirm } from '@/core/writing/writeOrConfirm';

import type { CapturedLogEntry, DiagnosticsEnvironment } from './instrumentation';
import type {
  CpuSnapshot,
  FrameMetrics,
  MemorySnapshot,
  NativeErrorRecord,
} from './performanceModule';

type Figure = number | null | undefined;

export type StepSamples = { frames: FrameMetrics; cpu: CpuSnapshot; memory: MemorySnapshot };

export type HomeScrollResult =
  | { available: true; cycles: number; metrics: { direction: 'down' | 'up'; elapsedMs: number }[] }
  | { available: false; reason: string };

export type TransitionMeasurement = {
  from: string;
  to: string;
  durationMs: number;
  frames: FrameMetrics;
};

/** What a test measures, in the order of the exported JSON. */
export type Measures = Omit<DiagnosticsEnvironment, 'memory' | 'cpu'> & {
  startup: StepSamples & { screen: 'baseline' };
  home: StepSamples;
  navigation: { transitions: TransitionMeasurement[]; summary: FrameMetrics };
  scrolling: StepSamples & { meta: HomeScrollResult };
  detail: { title: string | null; mediaType: string | null; openDurationMs: number } & StepSamples;
  search: {
    query: string;
    responseDurationMs: number | null;
    inputDurationMs: number | null;
  } & StepSamples;
  memory: {
    initial: MemorySnapshot;
    peak: { appPssMb: number | null; source: string };
    final: MemorySnapshot;
  };
  cpu: { averagePercent: number | null; peakPercent: number | null };
  stability: {
    crashes: number;
    anrs: number;
    oom: number;
    warnings: (CapturedLogEntry | NativeErrorRecord)[];
  };
  durationMs: number;
};

type PerformanceScores = ReturnType<typeof calculateScores>;

export type PerformanceReport = Measures & { score: PerformanceScores; timestamp: string };

export const isFigure = (value: Figure): value is number =>
  typeof value === 'number' && !Number.isNaN(value);

const formatter = (digits: number, unit: string) => (value: Figure) =>
  isFigure(value) ? value.toFixed(digits) + unit : 'N/A';

export const formatMs = formatter(1, ' ms');
export const formatPercent = formatter(1, '%');
export const formatMb = formatter(0, ' MB');
export const formatHz = formatter(0, ' Hz');
export const scoreLabel = formatter(1, '/10');

const FRAME_SCORES = [10, 8, 6, 4, 2, 1];
const COST_SCORES = [10, 7, 4, 2];

const BOTTLENECKS = [
  ['scrolling', 'Home scrolling frame time'],
  ['navigation', 'Tab navigation transitions'],
  ['detail', 'Detail screen mount'],
  ['search', 'Search responsiveness'],
  ['memory', 'Memory pressure'],
  ['stability', 'Runtime stability'],
] as const;

/** The score of the first limit that the value does not exceed, or else the last score. */
function grade(value: Figure, limits: number[], scores = COST_SCORES): Figure {
  return isFigure(value) ? scores[limits.filter((limit) => value > limit).length] : null;
}

function average(scores: Figure[]): number | null {
  const known = scores.filter(isFigure);
  if (known.length === 0) return null;
  // In tenths, where a half is exact.
  const tenths = known.reduce((sum, score) => sum + Math.round(score * 10), 0);
  return Math.round(tenths / known.length) / 10;
}

function ratingOf(overall: number): string {
  if (overall >= 8.5) return 'Excellent';
  if (overall >= 6.5) return 'Good';
  return overall >= 4 ? 'Needs Investigation' : 'Critical';
}

export function calculateScores(measures: Measures) {
  const { display, startup, navigation, scrolling, detail, search, memory, stability } = measures;
  const rate = display.refreshRateHz ?? 60;
  const frameBudgetMs = rate > 0 ? 1000 / rate : 16.67;
  const frameScore = ({ available, p90Ms, frameBudgetMs: ownBudget }: FrameMetrics) =>
    available && isFigure(p90Ms)
      ? grade(p90Ms / (ownBudget || frameBudgetMs), [1, 1.25, 1.5, 2, 3], FRAME_SCORES)
      : null;
  const smoothness = ({ frames }: StepSamples) => [
    frameScore(frames),
    frames.available ? grade(frames.jankyPercent, [1, 3, 5, 10, 20], FRAME_SCORES) : null,
  ];
  const growth = (memory.peak.appPssMb ?? NaN) - (memory.initial.appPssMb ?? NaN);
  const incidents = stability.crashes + stability.anrs + stability.oom + stability.warnings.length;

  const categories = {
    startup: average(smoothness(startup)),
    navigation: average(
      navigation.transitions.flatMap(({ durationMs, frames }) => [
        grade(durationMs, [250, 450, 800]),
        frameScore(frames),
      ]),
    ),
    scrolling: average(smoothness(scrolling)),
    detail: average([grade(detail.openDurationMs, [300, 600, 1200]), ...smoothness(detail)]),
    search: average([grade(search.responseDurationMs, [400, 900, 1800]), ...smoothness(search)]),
    memory: grade(growth, [80, 150, 250]) ?? null,
    stability: Math.max(1, 10 - 2 * incidents),
  };
  const overall = average(Object.values(categories));
  const [, bottleneck = 'No dominant bottleneck detected from measured data'] =
    BOTTLENECKS.find(([category]) => (categories[category] ?? Infinity) <= 5) ?? [];
  return { categories, overall, rating: ratingOf(overall ?? 0), bottleneck, frameBudgetMs };
}

export function buildPerformanceReport(measures: Measures): PerformanceReport {
  return { ...measures, score: calculateScores(measures), timestamp: new Date().toISOString() };
}

export function deviceName(device: Partial<Measures['device']> = {}): string {
  return `${device.manufacturer || 'N/A'} ${device.model ?? ''}`.trim();
}

export function buildHumanReadableSummary(report: PerformanceReport): string {
  const { startup, navigation, scrolling, detail, search, memory, cpu, stability, score } = report;
  const block = (title: string, ...lines: string[]) => [title, ...lines].join('\n  ');
  const frameLines = ({ frames }: StepSamples) => [
    `Frame Time (p90): ${formatMs(frames.p90Ms)}`,
    `Janky: ${formatPercent(frames.jankyPercent)}`,
  ];
  const cpuLine = (step: StepSamples) => `CPU: ${formatPercent(step.cpu.totalPercent)}`;
  return [
    'VONDREL PERFORMANCE REPORT',
    [
      `Device: ${deviceName(report.device)}`,
      `Android: ${report.android.version}`,
      `App Version: ${report.app.version ?? 'N/A'}`,
      `Refresh Rate: ${formatHz(report.display.refreshRateHz)}`,
    ].join('\n'),
    `Overall Score: ${scoreLabel(score.overall)} (${score.rating})`,
    block(
      'Startup',
      ...frameLines(startup),
      cpuLine(startup),
      `RAM (PSS): ${formatMb(startup.memory.appPssMb)}`,
    ),
    block(
      'Navigation',
      ...navigation.transitions.map(
        ({ from, to, durationMs }) => `${from} → ${to}: ${formatMs(durationMs)}`,
      ),
      `Navigation Jank: ${formatPercent(navigation.summary.jankyPercent)}`,
      `Navigation Frame Time (p90): ${formatMs(navigation.summary.p90Ms)}`,
    ),
    block('Scrolling', ...frameLines(scrolling), cpuLine(scrolling)),
    block('Detail', `Open Time: ${formatMs(detail.openDurationMs)}`, ...frameLines(detail)),
    block('Search', `Response Time: ${formatMs(search.responseDurationMs)}`, ...frameLines(search)),
    block(
      'Memory',
      `Initial: ${formatMb(memory.initial.appPssMb)}`,
      `Peak: ${formatMb(memory.peak.appPssMb)}`,
      `Final: ${formatMb(memory.final.appPssMb)}`,
    ),
    block(
      'CPU',
      `Average: ${formatPercent(cpu.averagePercent)}`,
      `Peak: ${formatPercent(cpu.peakPercent)}`,
    ),
    block(
      'Stability',
      `Crashes: ${stability.crashes}`,
      `ANRs: ${stability.anrs}`,
      `OOM: ${stability.oom}`,
    ),
    block(
      'Scores',
      `Startup: ${scoreLabel(score.categories.startup)}`,
      `Navigation: ${scoreLabel(score.categories.navigation)}`,
      `Scrolling: ${scoreLabel(score.categories.scrolling)}`,
      `Detail: ${scoreLabel(score.categories.detail)}`,
      `Memory: ${scoreLabel(score.categories.memory)}`,
      `Stability: ${scoreLabel(score.categories.stability)}`,
      `Overall: ${scoreLabel(score.overall)}`,
    ),
    `Potential Bottleneck: ${score.bottleneck}`,
    `Generated: ${report.timestamp}`,
  ].join('\n\n');
}

export function buildExportPayload(report: PerformanceReport) {
  return { summary: buildHumanReadableSummary(report), json: report };
}

/** Uploads the report for support. Throws the backend's error. */
export async function submitPerformanceDiagnosticsReport(report: PerformanceReport) {
  const id = randomId();
  const reports = () => supabase.from('performance_diagnostics');
  const insert = reports()
    .insert({
      id,
      user_id: await requireUserId(),
      device_model: report.device.model,
      android_version: report.android.version,
      app_version: report.app.version,
      refresh_rate: report.display.refreshRateHz,
      startup_metrics: report.startup,
      navigation_metrics: report.navigation,
      scroll_metrics: report.scrolling,
      detail_metrics: report.detail,
      search_metrics: report.search,
      memory_metrics: report.memory,
      cpu_metrics: report.cpu,
      stability_metrics: report.stability,
      score: report.score,
      report,
    })
    .select('id, created_at')
    .single();
  const { data } = await writeOrConfirm(
    () => insert.throwOnError(),
    () => reports().select('id, created_at').eq('id', id).single().throwOnError(),
  );
  return data;
}
