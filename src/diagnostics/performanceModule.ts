import { requireOptionalNativeModule } from 'expo';

type PerformanceModule = {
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

/** Whether the system lets this app install packages; yes when nobody can tell. */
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
