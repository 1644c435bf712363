import { NavigationBar } from 'expo-navigation-bar';
import * as SystemUI from 'expo-system-ui';
import { Appearance } from 'react-native';

/**
 * Gives the window behind all screens the app's background, and dialogs, date picker and navigation
 * buttons the brightness that goes with it. A failure changes nothing.
 */
export function setWindowBackground(color: string, dark: boolean): void {
  Appearance.setColorScheme(dark ? 'dark' : 'light');
  NavigationBar.setStyle(dark ? 'light' : 'dark');
  SystemUI.setBackgroundColorAsync(color).catch(() => {});
}
