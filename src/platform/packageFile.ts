import * as Application from 'expo-application';
import { File } from 'expo-file-system';
import {
  cacheDirectory,
  createDownloadResumable,
  deleteAsync,
  getContentUriAsync,
} from 'expo-file-system/legacy';
import * as IntentLauncher from 'expo-intent-launcher';

const PACKAGE_TYPE = 'application/vnd.android.package-archive';
/** Intent flags: start a new task, and grant read access to the file. */
const INSTALL_FLAGS = 0x10000001;

/** Whether this platform installs packages at all. */
export const installsPackages = true;

export const applicationId = Application.applicationId;

/** The installed build's version code, 0 when it has none. */
export function currentVersionCode(): number {
  const code = Number(Application.nativeBuildVersion);
  return Number.isFinite(code) ? code : 0;
}

export type Download = { uri: string; status?: number };

/** Downloads into the one package file of the cache, which is emptied first. */
export async function downloadPackage(
  url: string,
  onProgress: (written: number, expected: number) => void,
): Promise<Download | undefined> {
  const target = `${cacheDirectory}vondrel-update.apk`;
  await deleteAsync(target, { idempotent: true }).catch(() => {});
  const download = createDownloadResumable(url, target, {}, (progress) =>
    onProgress(progress.totalBytesWritten, progress.totalBytesExpectedToWrite),
  );
  return download.downloadAsync();
}

export type ReadableFile = {
  size: number;
  read: (offset: number, length: number) => Uint8Array;
  close: () => void;
};

/** Opens a file for reading parts of it; undefined when it is not there. */
export function openFile(uri: string): ReadableFile | undefined {
  const file = new File(uri);
  if (!file.exists) return undefined;
  const handle = file.open();
  return {
    size: file.size ?? 0,
    read(offset, length) {
      handle.offset = offset;
      return handle.readBytes(length);
    },
    close: () => handle.close(),
  };
}

/** The address under which another app may read the file. */
export const contentUri = getContentUriAsync;

/** Opens a package in whatever installs packages. */
export async function viewPackage(uri: string): Promise<void> {
  await IntentLauncher.startActivityAsync('android.intent.action.VIEW', {
    data: uri,
    type: PACKAGE_TYPE,
    flags: INSTALL_FLAGS,
  });
}

/** Opens the system page on which this app is allowed to install packages. */
export async function openInstallSettings(): Promise<void> {
  await IntentLauncher.startActivityAsync(
    IntentLauncher.ActivityAction.MANAGE_UNKNOWN_APP_SOURCES,
    { data: `package:${applicationId}` },
  );
}
