import { withTimeout } from '@/core/async/timeout';
import { settings } from '@/core/settings';
import { currentVersionCode, installsPackages } from '@/platform/packageFile';

export type UpdateInfo = {
  versionName: string;
  versionCode: number;
  apkUrl: string;
  changelog: string;
  /** The installed build is too old to go on without the update. */
  forced: boolean;
};

type UpdateManifest = {
  latestVersionCode?: unknown;
  apkUrl?: string;
  versionName?: string;
  changelog?: string;
  minSupportedVersionCode?: unknown;
};

/** Parses a number or numeric text; NaN for an absent field. */
const toVersionCode = (value: unknown) => (value === undefined ? NaN : Number(value));

/** Whether the response cannot be tampered with in transit: https, or loopback. */
function isSafeAddress(url: string): boolean {
  const { protocol, hostname } = new URL(url);
  const loopback = ['localhost', '127.0.0.1', '[::1]'].includes(hostname);
  return protocol === 'https:' || (protocol === 'http:' && loopback);
}

/** Asks the update manifest for a newer build; null when there is none or the request failed. */
export async function checkForUpdate({ timeoutMs = 8_000 } = {}): Promise<UpdateInfo | null> {
  const address = settings.updateManifestUrl;
  // Builds made before the address was known carry a placeholder.
  if (!address || address.includes('REPLACE_WITH_R2')) return null;
  try {
    if (!isSafeAddress(address)) return null;
    const manifest = await withTimeout(timeoutMs, async (signal) => {
      const response = await fetch(`${address}?t=${Date.now()}`, { cache: 'no-store', signal });
      return response.ok ? ((await response.json()) as UpdateManifest) : null;
    });
    if (!manifest) return null;

    const latest = toVersionCode(manifest.latestVersionCode);
    const { apkUrl } = manifest;
    if (!Number.isFinite(latest) || !apkUrl || !isSafeAddress(apkUrl)) return null;
    const installed = currentVersionCode();
    if (latest <= installed) return null;
    return {
      versionName: manifest.versionName || String(latest),
      versionCode: latest,
      apkUrl,
      changelog: manifest.changelog || '',
      // A comparison with NaN is false, so a missing minimum forces nothing.
      forced: installsPackages && installed < toVersionCode(manifest.minSupportedVersionCode),
    };
  } catch {
    return null;
  }
}
