import * as Application from 'expo-application';
import Constants from 'expo-constants';
import * as Device from 'expo-device';
import { Platform } from 'react-native';

import { isPerformanceDiagnosticsActive } from '@/core/account/diagnosticsFlag';
import { scheduleAfterUi } from '@/core/async/deferredWork';
import { pause } from '@/core/async/pause';

import {
  type CpuSnapshot,
  type FrameMetrics,
  getCpuSnapshot,
  getDeviceInfo,
  getDisplayInfo,
  getMemorySnapshot,
  type MemorySnapshot,
  type NativeErrorRecord,
  startErrorCapture,
  startFrameMetricsSession,
  stopErrorCapture,
  stopFrameMetricsSession,
  unavailableFrameMetrics,
} from './performanceModule';

export type CapturedLogEntry = { kind: 'warn' | 'error'; message: string; timestampMs: number };

export type InstrumentationResult = {
  jsLogs: CapturedLogEntry[];
  nativeErrors: NativeErrorRecord[];
};

export type DiagnosticsEnvironment = Awaited<ReturnType<typeof collectEnvironment>>;

const RUNTIME_TAG = 'reactnativejs';
const KEYWORDS = [
  RUNTIME_TAG,
  'virtualizedlist',
  'outofmemory',
  'anr',
  'fatal exception',
  'androidruntime',
];
const NOT_MEASURED = { available: false, source: 'unavailable' };

const { warn, error } = console;
/** Null while no capture runs. */
let entries: CapturedLogEntry[] | null = null;

function toText(part: unknown): string {
  try {
    return typeof part === 'string' ? part : JSON.stringify(part);
  } catch {
    return String(part);
  }
}

/** Records a console line that hints at slowness or a crash. */
export function captureJsLog(kind: CapturedLogEntry['kind'], parts: unknown[]): void {
  if (!entries) return;
  const message = parts.map(toText).join(' ');
  const text = message.toLowerCase();
  if (!KEYWORDS.some((keyword) => text.includes(keyword))) return;
  // Xiaomi's system logs contain these keywords without any fault of the app.
  if (text.includes('xiaomi') && !text.includes(RUNTIME_TAG)) return;
  entries.push({ kind, message: message.slice(0, 500), timestampMs: Date.now() });
}

export function beginInstrumentation(): void {
  if (!isPerformanceDiagnosticsActive()) return;
  entries = [];
  const capturing =
    (kind: CapturedLogEntry['kind'], write: typeof warn) =>
    (...parts: unknown[]) => {
      captureJsLog(kind, parts);
      write(...parts);
    };
  Object.assign(console, { warn: capturing('warn', warn), error: capturing('error', error) });
  startErrorCapture();
}

export async function endInstrumentation(): Promise<InstrumentationResult> {
  const jsLogs = entries;
  if (!jsLogs) return { jsLogs: [], nativeErrors: [] };
  entries = null;
  Object.assign(console, { warn, error });
  return { jsLogs, nativeErrors: await stopErrorCapture() };
}

export async function collectEnvironment() {
  const [device, { widthPx, heightPx, refreshRateHz, frameBudgetMs }, memory, cpu] =
    await Promise.all([getDeviceInfo(), getDisplayInfo(), getMemorySnapshot(), getCpuSnapshot()]);
  return {
    device: {
      manufacturer: device.manufacturer ?? Device.manufacturer ?? null,
      model: device.model ?? Device.modelName ?? null,
      brand: device.brand ?? Device.brand ?? null,
      platform: 'android',
    },
    android: {
      version: device.androidVersion ?? (Platform.OS === 'web' ? 'N/A' : String(Platform.Version)),
      sdkInt: device.sdkInt ?? (typeof Platform.Version === 'number' ? Platform.Version : null),
    },
    app: {
      version: Application.nativeApplicationVersion ?? Constants.expoConfig?.version ?? null,
      build: Application.nativeBuildVersion ?? null,
    },
    display: { widthPx, heightPx, refreshRateHz, frameBudgetMs },
    memory,
    cpu,
  };
}

export const sessionId = (step: string) => `vondrel-perf-${step}-${Date.now()}`;

export function startFrameSession(name: string): void {
  if (isPerformanceDiagnosticsActive()) startFrameMetricsSession(name);
}

export async function stopFrameSession(name: string): Promise<FrameMetrics> {
  return isPerformanceDiagnosticsActive()
    ? stopFrameMetricsSession(name)
    : unavailableFrameMetrics();
}

export async function sampleMemory(): Promise<MemorySnapshot> {
  return isPerformanceDiagnosticsActive() ? getMemorySnapshot() : NOT_MEASURED;
}

export async function sampleCpu(): Promise<CpuSnapshot> {
  return isPerformanceDiagnosticsActive() ? getCpuSnapshot() : NOT_MEASURED;
}

const nowMs = () => performance.now();

/** Waits for touches and animations to end, for two frames, and then for the given time. */
export async function waitForSettle(ms = 400): Promise<void> {
  await new Promise((resolve) => scheduleAfterUi(resolve, { androidDelayMs: 0 }));
  await new Promise(requestAnimationFrame);
  await new Promise(requestAnimationFrame);
  if (ms > 0) await pause(ms);
}

export async function measureAsync<Result>(label: string, task: () => Promise<Result>) {
  const start = nowMs();
  const result = await task();
  return { result, durationMs: nowMs() - start, label };
}
