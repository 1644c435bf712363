export const appUpdate = {
  title: 'Update available',
  version: 'Version {{version}}',
  downloading: 'Downloading… {{pct}}%',
  later: 'Later',
  openSettings: 'Open Settings',
  updateNow: 'Update now',
  retry: 'Retry',
  forcedNote: 'This update is required to keep using the app.',
  genericError: 'Something went wrong. Please try again.',
  errors: {
    DOWNLOAD: 'Download failed. Check your connection and try again.',
    INVALID_APK: 'Downloaded file looks incomplete. Please try again.',
    INSTALL_PERMISSION: 'Allow Vondrel to install updates in Settings, then try again.',
    INSTALL:
      "Download finished but install couldn't start. Open Settings to allow installs, then retry.",
    UNSUPPORTED: 'Updates are only available on Android.',
  },
};
