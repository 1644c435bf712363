import { pause } from '@/core/async/pause';
import { errorMessage } from '@/core/backend/errorMessage';
import { copyTarget, navigationRef, type TabTarget } from '@/core/navigation';
import {
  clearExploreDiagnosticsBridge,
  runExploreDiagnosticsSearch,
} from '@/explore/search/diagnosticsBridge';
import { buildTopHits, globalSearch, SEARCH_TABS } from '@/explore/search/globalSearch';
import type { TabBarScrollState } from '@/ui/tabBar/TabBarScrollProvider';

import {
  beginInstrumentation,
  collectEnvironment,
  endInstrumentation,
  type InstrumentationResult,
  measureAsync,
  sampleCpu,
  sampleMemory,
  sessionId,
  startFrameSession,
  stopFrameSession,
  waitForSettle,
} from './instrumentation';
import {
  type CpuSnapshot,
  type FrameMetrics,
  type MemorySnapshot,
  unavailableFrameMetrics,
} from './performanceModule';
import {
  buildPerformanceReport,
  type HomeScrollResult,
  isFigure,
  type PerformanceReport,
  type TransitionMeasurement,
} from './report';

const TEST_QUERY = 'breaking';
const ROUNDS = 3;

const HOME: TabTarget = { screen: 'Home', params: { screen: 'HomeMain', pop: true } };

/** Each tab's label and first screen, in the order visited after Home. */
const TAB_CYCLE: [label: string, TabTarget][] = [
  ['TV', { screen: 'Library', params: { screen: 'WatchlistHome', pop: true } }],
  ['Movies', { screen: 'Movies', params: { screen: 'MoviesHome', pop: true } }],
  // Opens above the diagnostics screen, which must stay to receive the report.
  ['Profile', { screen: 'Profile', params: { screen: 'ProfileHome', initial: false } }],
  ['Home', HOME],
];

const STEPS = [
  'Preparing',
  'Home',
  'Tab Navigation',
  'Scrolling',
  'Detail',
  'Search',
  'Finalizing',
];

export class PerformanceTestCancelledError extends Error {
  override name = 'PerformanceTestCancelledError';

  constructor() {
    super('Performance test cancelled.');
  }
}

type Options = {
  onProgress?: (step: number, name: string) => void;
  signal?: AbortSignal;
  tabBarScrollContext?: TabBarScrollState | null;
};

function assertNotCancelled(signal?: AbortSignal): void {
  if (signal?.aborted) throw new PerformanceTestCancelledError();
}

async function navigateTab(target: TabTarget, settleMs: number): Promise<void> {
  if (!navigationRef.isReady()) throw new Error('Navigation is not ready.');
  navigationRef.navigate('Main', copyTarget(target), { pop: true });
  await waitForSettle(settleMs);
}

const sum = (values: number[]) => values.reduce((total, value) => total + value, 0);

export function aggregateFrameMetrics(sessions: FrameMetrics[]): FrameMetrics {
  const frameBudgetMs = sessions.find((session) => session.frameBudgetMs)?.frameBudgetMs ?? null;
  const empty = { ...unavailableFrameMetrics(), frameBudgetMs };
  const measured = sessions.filter((session) => session.available);
  if (measured.length === 0) return empty;
  const totalFrames = sum(measured.map((session) => session.totalFrames ?? 0));
  const jankyFrames = sum(measured.map((session) => session.jankyFrames ?? 0));
  const times = measured
    .map((session) => session.p90Ms)
    .filter(isFigure)
    .sort((a, b) => a - b);
  return {
    ...empty,
    available: true,
    totalFrames,
    jankyFrames,
    jankyPercent: totalFrames > 0 ? (jankyFrames / totalFrames) * 100 : null,
    p90Ms: times[Math.floor(times.length * 0.9)] ?? null,
    source: 'native',
  };
}

export function classifyStability({ jsLogs, nativeErrors }: InstrumentationResult) {
  const warnings = [...jsLogs, ...nativeErrors];
  const count = (words: RegExp) =>
    warnings.filter((entry) => words.test(entry?.message ?? '')).length;
  return {
    crashes: count(/fatal exception|uncaughtexception/i),
    anrs: count(/anr/i),
    oom: count(/outofmemory|oom/i),
    warnings,
  };
}

async function scrollHomeSequence(
  scrollState: TabBarScrollState | null | undefined,
  cycles = 3,
): Promise<HomeScrollResult> {
  const view = scrollState?.refs.get('Home')?.at(-1);
  if (!view || !('scrollTo' in view)) {
    return { available: false, reason: 'Home ScrollView ref unavailable' };
  }
  const metrics = [];
  for (let cycle = 0; cycle < cycles; cycle += 1) {
    for (const direction of ['down', 'up'] as const) {
      const start = Date.now();
      view.scrollTo({ y: direction === 'down' ? 1200 : 0, animated: true });
      await pause(900);
      metrics.push({ direction, elapsedMs: Date.now() - start });
    }
  }
  return { available: true, cycles, metrics };
}

const searchTestQuery = () =>
  globalSearch(TEST_QUERY, { tab: SEARCH_TABS.TOP, limit: 5, offset: 0 });

async function pickDetailTarget() {
  const { movies, tvShows, people } = await searchTestQuery();
  const slices = { movies: movies?.items, tvShows: tvShows?.items, people: people?.items };
  const target =
    buildTopHits(slices, TEST_QUERY, 5).find(
      (hit) => hit.media_type === 'movie' || hit.media_type === 'tv',
    ) ??
    movies?.items[0] ??
    tvShows?.items[0];
  if (!target) throw new Error('No representative title available for detail test.');
  return target;
}

/** Times a search through the Explore screen, or the search service's own call when that fails. */
async function measureSearch() {
  const typed = await runExploreDiagnosticsSearch(TEST_QUERY).catch(() => null);
  const { durationMs } = typed ?? (await measureAsync('search-fallback', searchTestQuery));
  await waitForSettle(400);
  return { responseDurationMs: durationMs, inputDurationMs: typed ? durationMs : null };
}

/** Collects the CPU and memory figures of one test. */
function createTracker() {
  const cpuPercents: number[] = [];
  const memorySizes: number[] = [];
  const peakOf = (values: number[]) => (values.length > 0 ? Math.max(...values) : null);

  function trackMemoryPeak({ available, appPssMb }: MemorySnapshot): void {
    if (available && isFigure(appPssMb)) memorySizes.push(appPssMb);
  }

  function trackCpu({ available, totalPercent }: CpuSnapshot): void {
    if (available && isFigure(totalPercent)) cpuPercents.push(totalPercent);
  }

  return {
    trackMemoryPeak,
    trackCpu,
    /** Runs the work in a frame session and takes the samples after it. */
    async measure<Result>(step: string, work: () => Promise<Result>) {
      const session = sessionId(step);
      startFrameSession(session);
      const { result, durationMs } = await measureAsync(step, work).catch(async (error) => {
        await stopFrameSession(session).catch(() => {});
        throw error;
      });
      const frames = await stopFrameSession(session);
      const samples = { frames, cpu: await sampleCpu(), memory: await sampleMemory() };
      trackCpu(samples.cpu);
      trackMemoryPeak(samples.memory);
      return { result, durationMs, samples };
    },
    memoryPeak: () => ({
      appPssMb: peakOf(memorySizes),
      source: memorySizes.length > 0 ? 'native' : 'unavailable',
    }),
    finalizeCpuTracker: () => ({
      averagePercent: cpuPercents.length > 0 ? sum(cpuPercents) / cpuPercents.length : null,
      peakPercent: peakOf(cpuPercents),
    }),
  };
}

async function runSteps({ onProgress, signal, tabBarScrollContext }: Options) {
  const startedAt = Date.now();
  const { trackMemoryPeak, trackCpu, measure, memoryPeak, finalizeCpuTracker } = createTracker();
  function begin(step: number): void {
    onProgress?.(step, STEPS[step - 1]!);
    assertNotCancelled(signal);
  }

  async function measureTransition(from: string, to: string, target: TabTarget) {
    assertNotCancelled(signal);
    const { durationMs, samples } = await measure(`nav-${from}-${to}`, () =>
      navigateTab(target, 500),
    );
    return { from, to, durationMs, frames: samples.frames };
  }

  begin(1);
  const { memory, cpu, ...environment } = await collectEnvironment();
  trackMemoryPeak(memory);
  trackCpu(cpu);
  const baseline = sessionId('baseline');
  startFrameSession(baseline);
  await waitForSettle(300);
  const startupFrames = await stopFrameSession(baseline);

  begin(2);
  const home = await measure('home', () => navigateTab(HOME, 700));

  begin(3);
  const transitions: TransitionMeasurement[] = [];
  for (let round = 0; round < ROUNDS; round += 1) {
    for (const [to, target] of TAB_CYCLE) {
      transitions.push(await measureTransition(transitions.at(-1)?.to ?? 'Home', to, target));
    }
  }

  begin(4);
  await navigateTab(HOME, 500);
  const scroll = await measure('scroll', async () => {
    const meta = await scrollHomeSequence(tabBarScrollContext, ROUNDS);
    await waitForSettle(400);
    return meta;
  });

  begin(5);
  const result = await pickDetailTarget();
  const detail = await measure('detail', () =>
    navigateTab(
      { screen: 'Home', params: { screen: 'ShowDetail', params: { result }, initial: false } },
      900,
    ),
  );
  if (navigationRef.canGoBack()) navigationRef.goBack();
  await waitForSettle(500);

  begin(6);
  await navigateTab({ screen: 'Explore', params: { screen: 'ExploreHome', pop: true } }, 600);
  const search = await measure('search', measureSearch);

  begin(7);
  try {
    const final = await sampleMemory();
    trackMemoryPeak(final);
    return buildPerformanceReport({
      ...environment,
      startup: { frames: startupFrames, memory, cpu, screen: 'baseline' },
      home: home.samples,
      navigation: {
        transitions,
        summary: aggregateFrameMetrics(transitions.map(({ frames }) => frames)),
      },
      scrolling: { ...scroll.samples, meta: scroll.result },
      detail: {
        title: result.title || result.name || null,
        mediaType: result.media_type ?? null,
        openDurationMs: detail.durationMs,
        ...detail.samples,
      },
      search: { query: TEST_QUERY, ...search.result, ...search.samples },
      memory: { initial: memory, peak: memoryPeak(), final },
      cpu: finalizeCpuTracker(),
      stability: classifyStability(await endInstrumentation()),
      durationMs: Date.now() - startedAt,
    });
  } catch (error) {
    throw new Error(`Finalizing failed: ${errorMessage(error)}`);
  }
}

/** Drives the real app through Home, the tabs, a scroll, a title and a search, and measures each. */
export async function runPerformanceDiagnosticsTest(
  options: Options = {},
): Promise<PerformanceReport> {
  beginInstrumentation();
  try {
    return await runSteps(options);
  } finally {
    await endInstrumentation();
    clearExploreDiagnosticsBridge();
  }
}
