import { useEffect, useState } from 'react';
import { Keyboard } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useTabBarScrollContext } from './tabBar/TabBarScrollProvider';
import { TAB_BAR_BOTTOM_OFFSET, TAB_BAR_HEIGHT } from './tabBar/tabs';

/** Bottom padding that keeps a tab screen's last content clear of the floating tab bar. */
export function useTabBarInset(extra = 0): number {
  return useSafeAreaInsets().bottom + TAB_BAR_BOTTOM_OFFSET + TAB_BAR_HEIGHT + 24 + extra;
}

/** Bottom padding for any screen: clear of the tab bar inside the tabs, else of the system's bar. */
export function useBottomInset(extraAboveTabBar = 0): number {
  const { bottom } = useSafeAreaInsets();
  const aboveTabBar = useTabBarInset(extraAboveTabBar);
  return useTabBarScrollContext() ? aboveTabBar : bottom + 24;
}

/** Top padding of a screen that renders its own header under the status bar. */
export function useScreenTopInset(extra = 8): number {
  return useSafeAreaInsets().top + extra;
}

/** Height of the on-screen keyboard, 0 while it is hidden. */
export function useKeyboardInset(): number {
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
  return height;
}
