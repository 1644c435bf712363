import { useRef } from 'react';
import type { NativeScrollEvent, NativeSyntheticEvent } from 'react-native';
import { type SharedValue, useAnimatedScrollHandler } from 'react-native-reanimated';

import { type Scrollable, useTabBarScrollContext } from './TabBarScrollProvider';

/** Connects a tab screen's scroll view with the tab bar; `tabKey` is the tab's route name. */
export function useTabBarScroll(tabKey: string) {
  const tabBar = useTabBarScrollContext();
  return {
    onScroll(event: NativeSyntheticEvent<NativeScrollEvent>) {
      tabBar?.scrollY.set(event.nativeEvent.contentOffset.y);
    },
    ref: useRegistration(tabKey),
  };
}

/** The same for a scroll view that reports on the render thread; `localScrollY` follows it too. */
export function useTabBarScrollWorklet(tabKey: string, localScrollY?: SharedValue<number>) {
  const scrollY = useTabBarScrollContext()?.scrollY;
  const onScroll = useAnimatedScrollHandler(({ contentOffset }) => {
    scrollY?.set(contentOffset.y);
    localScrollY?.set(contentOffset.y);
  });
  return { onScroll, ref: useRegistration(tabKey) };
}

function useRegistration(tabKey: string) {
  const refs = useTabBarScrollContext()?.refs;
  const own = useRef<Scrollable>(null);
  return (node: Scrollable | null) => {
    const others = refs?.get(tabKey)?.filter((one) => one !== own.current) ?? [];
    refs?.set(tabKey, node ? [...others, node] : others);
    own.current = node;
  };
}
