import type { Download, ReadableFile } from './packageFile';

/** A browser installs no packages: the updater stops before it calls any of these. */
export const installsPackages = false;
export const applicationId = null;

export function currentVersionCode(): number {
  return 0;
}

export async function downloadPackage(): Promise<Download | undefined> {
  return undefined;
}

export function openFile(): ReadableFile | undefined {
  return undefined;
}

export async function contentUri(uri: string): Promise<string> {
  return uri;
}

export async function viewPackage(): Promise<void> {}

export async function openInstallSettings(): Promise<void> {}
