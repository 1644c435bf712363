import { useEffect, useState } from 'react';
import { Keyboard } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useTabBarScrollContext } from '@/ui/tabBar/TabBarScrollProvider';
import { TAB_BAR_BOTTOM_OFFSET, TAB_BAR_HEIGHT } from '@/ui/tabBar/tabs';

/** Bottom padding that keeps a tab screen's last content clear of the floating tab bar. */
export function useTabBarInset(extra = 0): number {
  return useSafeAreaInsets().bottom + TAB_BAR_BOTTOM_OFFSET + TAB_BAR_HEIGHT + 24 + extra;
}

/** Height of the system's bar below the content, 0 while the keyboard covers it. */
export function useSystemBarInset(): number {
  const { bottom } = useSafeAreaInsets();
  return useKeyboardInset() > 0 ? 0 : bottom;
}

/** Bottom padding for any screen: clear of the tab bar inside the tabs, else of the system's bar. */
export function useBottomInset(extraAboveTabBar = 0): number {
  const isKeyboardUp = useKeyboardInset() > 0;
  const systemBar = useSystemBarInset();
  const aboveTabBar = useTabBarInset(extraAboveTabBar);
  // The keyboard covers the tab bar too.
  return useTabBarScrollContext() && !isKeyboardUp ? aboveTabBar : systemBar + 24;
}

/** Top padding of a screen that renders its own header under the status bar. */
export function useScreenTopInset(extra = 8): number {
  return useSafeAreaInsets().top + extra;
}

/** How much of the window the on-screen keyboard covers, 0 while it is hidden. */
export function useKeyboardInset(): number {
  const { bottom } = useSafeAreaInsets();
  const [height, setHeight] = useState(0);
  useEffect(() => {
    const subscriptions = [
      Keyboard.addListener('keyboardDidShow', (event) =>
        setHeight(event?.endCoordinates?.height ?? 0),
      ),
      Keyboard.addListener('keyboardDidHide', () => setHeight(0)),
    ];
    return () => subscriptions.forEach((subscription) => subscription.remove());
  }, []);
  // Android measures it from the top of the system's bar, under which the app is drawn too.
  return height > 0 ? height + bottom : 0;
}
