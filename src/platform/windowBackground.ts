import * as SystemUI from 'expo-system-ui';

/** Gives the window behind all screens the app's background; a failure changes nothing. */
export function setWindowBackground(color: string, _dark: boolean): void {
  SystemUI.setBackgroundColorAsync(color).catch(() => {});
}
