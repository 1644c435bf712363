import { errorMessage } from '@/core/backend/errorMessage';
import * as performanceModule from '@/diagnostics/performanceModule';
import * as packageFile from '@/platform/packageFile';

import { applicationIdOf } from './applicationIdOf';

const MIN_PACKAGE_SIZE = 100_000;

const MESSAGES = {
  INSTALL_PERMISSION: 'Allow Vondrel to install updates in Settings, then try again.',
  DOWNLOAD: 'Download failed. Check your connection and try again.',
  INVALID_APK: 'Downloaded file looks incomplete. Please try again.',
  INSTALL:
    "Download finished but install couldn't start. Open Settings to allow installs, then retry.",
  UNSUPPORTED: 'Updates are only available on Android.',
};
const NO_INSTALLER =
  "Couldn't open the installer. Allow Vondrel to install unknown apps, then retry.";

export class AppUpdateError extends Error {
  override name = 'AppUpdateError';

  constructor(
    readonly code: keyof typeof MESSAGES,
    message: string = MESSAGES[code],
  ) {
    super(message);
  }
}

/** Opens the page that allows installs, by our own module or by the system's settings. */
export async function openInstallPermissionSettings(): Promise<boolean> {
  if (await performanceModule.openInstallPermissionSettings()) return true;
  return packageFile.openInstallSettings().then(
    () => true,
    () => false,
  );
}

/** Refuses a file that is cut short or is another app's package. */
async function checkPackage(uri: string): Promise<void> {
  const file = packageFile.openFile(uri);
  if (!file) throw new AppUpdateError('INVALID_APK');
  try {
    const ours = file.size >= MIN_PACKAGE_SIZE && (await applicationIdOf(file));
    if (!ours || ours !== packageFile.applicationId) throw new AppUpdateError('INVALID_APK');
  } finally {
    file.close();
  }
}

async function startInstaller(uri: string): Promise<void> {
  try {
    if (!(await performanceModule.launchApkInstaller(uri))) await packageFile.viewPackage(uri);
  } catch (error) {
    if (/ActivityNotFound|INSTALLER_NOT_FOUND/i.test(errorMessage(error))) {
      throw new AppUpdateError('INSTALL_PERMISSION', NO_INSTALLER);
    }
    throw new AppUpdateError('INSTALL');
  }
}

/** Downloads the package and hands it to the system installer, whose outcome is not observed. */
export async function downloadAndInstallApk(
  apkUrl: string,
  onProgress?: (fraction: number) => void,
): Promise<void> {
  if (!packageFile.installsPackages) throw new AppUpdateError('UNSUPPORTED');
  if (!(await performanceModule.canInstallPackages())) {
    throw new AppUpdateError('INSTALL_PERMISSION');
  }
  const download = await packageFile
    .downloadPackage(apkUrl, (written, expected) => {
      if (expected > 0) onProgress?.(written / expected);
      else if (written > 0) onProgress?.(0.99);
    })
    .catch(() => undefined);
  const refused = download?.status !== undefined && Math.floor(download.status / 100) !== 2;
  if (!download?.uri || refused) throw new AppUpdateError('DOWNLOAD');

  await checkPackage(download.uri);
  await startInstaller(await packageFile.contentUri(download.uri));
}
