import { requireOptionalNativeModule } from 'expo';

const NO_DEVICE = {
  manufacturer: null,
  model: null,
  brand: null,
  androidVersion: null,
  sdkInt: null,
};
const NO_DISPLAY = { widthPx: null, heightPx: null, refreshRateHz: null, frameBudgetMs: null };

type Figures<Name extends string> = Record<Name, number | null>;

export type DeviceInfo = Record<
  'manufacturer' | 'model' | 'brand' | 'androidVersion',
  string | null
> &
  Figures<'sdkInt'>;

export type DisplayInfo = Figures<keyof typeof NO_DISPLAY>;

/** Sizes are megabytes, times milliseconds, percentages 0 to 100. */
type Sample<Name extends string> = { available: boolean; source: string } & Partial<Figures<Name>>;

export type MemorySnapshot = Sample<
  'totalRamMb' | 'availRamMb' | 'appPssMb' | 'nativeHeapMb' | 'javaHeapMb' | 'graphicsMb'
>;

export type CpuSnapshot = Sample<'totalPercent'>;

export type FrameMetrics = Sample<
  'totalFrames' | 'jankyFrames' | 'jankyPercent' | 'p50Ms' | 'p90Ms' | 'p99Ms' | 'frameBudgetMs'
>;

export type NativeErrorRecord = { message?: string };

type PerformanceModule = {
  getDeviceInfo: () => Promise<DeviceInfo>;
  getDisplayInfo: () => Promise<DisplayInfo>;
  getMemorySnapshot: () => Promise<MemorySnapshot>;
  getCpuSnapshot: () => Promise<CpuSnapshot>;
  startFrameMetricsSession: (name: string) => unknown;
  stopFrameMetricsSession: (name: string) => Promise<FrameMetrics>;
  startErrorCapture: () => unknown;
  stopErrorCapture: () => Promise<ArrayLike<NativeErrorRecord> | null | undefined>;
  canInstallPackages: () => Promise<unknown>;
  openInstallPermissionSettings: () => Promise<unknown>;
  launchApkInstaller: (contentUri: string) => Promise<unknown>;
};

let found: PerformanceModule | null = null;

/** The app's own Android module; absent in a browser and in builds without it. */
function performanceModule(): PerformanceModule | null {
  found ??= requireOptionalNativeModule<PerformanceModule>('VondrelPerformance');
  return found;
}

export const isNativePerformanceAvailable = () => performanceModule() !== null;

export const unavailableFrameMetrics = (): FrameMetrics => ({
  available: false,
  totalFrames: null,
  jankyFrames: null,
  jankyPercent: null,
  p50Ms: null,
  p90Ms: null,
  p99Ms: null,
  frameBudgetMs: null,
  source: 'unavailable',
});

export async function getDeviceInfo(): Promise<DeviceInfo> {
  return performanceModule()?.getDeviceInfo() ?? NO_DEVICE;
}

export async function getDisplayInfo(): Promise<DisplayInfo> {
  return performanceModule()?.getDisplayInfo() ?? NO_DISPLAY;
}

export async function getMemorySnapshot(): Promise<MemorySnapshot> {
  return (
    performanceModule()?.getMemorySnapshot() ?? {
      available: false,
      totalRamMb: null,
      availRamMb: null,
      appPssMb: null,
      nativeHeapMb: null,
      javaHeapMb: null,
      graphicsMb: null,
      source: 'unavailable',
    }
  );
}

export async function getCpuSnapshot(): Promise<CpuSnapshot> {
  return (
    performanceModule()?.getCpuSnapshot() ?? {
      available: false,
      totalPercent: null,
      source: 'unavailable',
    }
  );
}

/** Calls the module without waiting for it or noticing its failure. */
function send(call: (native: PerformanceModule) => unknown): void {
  const native = performanceModule();
  if (native) new Promise((resolve) => resolve(call(native))).catch(() => {});
}

export function startFrameMetricsSession(name: string): void {
  send((native) => native.startFrameMetricsSession(name));
}

export async function stopFrameMetricsSession(name: string): Promise<FrameMetrics> {
  return performanceModule()?.stopFrameMetricsSession(name) ?? unavailableFrameMetrics();
}

export function startErrorCapture(): void {
  send((native) => native.startErrorCapture());
}

/** The native errors since the capture began; none when the module fails. */
export async function stopErrorCapture(): Promise<NativeErrorRecord[]> {
  try {
    const records = await performanceModule()?.stopErrorCapture();
    return records && typeof records === 'object' ? Array.from(records) : [];
  } catch {
    return [];
  }
}

/** Whether the system lets this app install packages; true if that cannot be checked. */
export async function canInstallPackages(): Promise<boolean> {
  try {
    const native = performanceModule();
    return native ? Boolean(await native.canInstallPackages()) : true;
  } catch {
    return true;
  }
}

/** Opens the system page that allows it; false when it did not open. */
export async function openInstallPermissionSettings(): Promise<boolean> {
  try {
    return Boolean(await performanceModule()?.openInstallPermissionSettings());
  } catch {
    return false;
  }
}

/** Hands a package to the system installer; false without the module. Throws what the module throws. */
export async function launchApkInstaller(contentUri: string): Promise<boolean> {
  return Boolean(await performanceModule()?.launchApkInstaller(contentUri));
}
