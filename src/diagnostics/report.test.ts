import { setPerformanceDiagnosticsCache } from '@/core/account/diagnosticsFlag';

import { beginInstrumentation, captureJsLog, endInstrumentation } from './instrumentation';
import { unavailableFrameMetrics } from './performanceModule';
import { calculateScores, type Measures } from './report';
import { aggregateFrameMetrics, classifyStability } from './testRunner';

const frames = (p90Ms: number, jankyPercent = 0) => ({
  ...unavailableFrameMetrics(),
  available: true,
  p90Ms,
  jankyPercent,
});

/** A test without the native module, with some measures replaced. */
function measures(change: object): Measures {
  const step = { frames: unavailableFrameMetrics() };
  return {
    display: { refreshRateHz: null },
    startup: step,
    navigation: { transitions: [{ ...step, durationMs: 200 }] },
    scrolling: step,
    detail: { ...step, openDurationMs: 500 },
    search: { ...step, responseDurationMs: null },
    memory: { initial: {}, peak: { appPssMb: null } },
    stability: { crashes: 0, anrs: 0, oom: 0, warnings: [] },
    ...change,
  } as unknown as Measures;
}

test.each([
  [{}, { categories: { startup: null, memory: null, detail: 7 }, overall: 9, rating: 'Excellent' }],
  [
    { display: { refreshRateHz: 120 }, startup: { frames: frames(10) } },
    { categories: { startup: 9 } },
  ],
  [
    { memory: { initial: { appPssMb: 300 }, peak: { appPssMb: 381 } } },
    { categories: { memory: 7 } },
  ],
  [
    {
      scrolling: { frames: frames(60, 25) },
      stability: { crashes: 1, anrs: 0, oom: 0, warnings: [{}] },
    },
    {
      categories: { scrolling: 1, stability: 6 },
      rating: 'Needs Investigation',
      bottleneck: 'Home scrolling frame time',
    },
  ],
])('scores of %j', (change, scores) => {
  expect(calculateScores(measures(change))).toMatchObject(scores);
});

test('the summary of sessions leaves out those without figures', () => {
  const sessions = [9, 30, 12].map((p90) => ({ ...frames(p90), totalFrames: 100, jankyFrames: 5 }));
  expect(aggregateFrameMetrics([unavailableFrameMetrics(), ...sessions])).toMatchObject({
    totalFrames: 300,
    jankyPercent: 5,
    p90Ms: 30,
  });
});

test('only telling lines are captured, only with diagnostics on, and the console is restored', async () => {
  const { warn } = console;
  async function capture() {
    beginInstrumentation();
    for (const line of ['slow network', 'Xiaomi ANR', 'FATAL EXCEPTION: OutOfMemory']) {
      captureJsLog('error', [line, { at: 1 }]);
    }
    return classifyStability(await endInstrumentation());
  }
  expect((await capture()).warnings).toEqual([]);
  setPerformanceDiagnosticsCache(true);
  expect(await capture()).toMatchObject({
    crashes: 1,
    anrs: 0,
    oom: 1,
    warnings: [{ message: 'FATAL EXCEPTION: OutOfMemory {"at":1}' }],
  });
  expect(console).toHaveProperty('warn', warn);
});
