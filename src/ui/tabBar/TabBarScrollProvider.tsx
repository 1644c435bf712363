import { createContext, type PropsWithChildren, useContext, useMemo } from 'react';
import type { FlatList, ScrollView, SectionList } from 'react-native';
import { type SharedValue, useSharedValue } from 'react-native-reanimated';

/** What a tab screen registers: a sectioned list, a list or a scroll view. */
export type Scrollable =
  | Pick<SectionList, 'scrollToLocation'>
  | Pick<FlatList, 'scrollToOffset'>
  | Pick<ScrollView, 'scrollTo'>;

export type TabBarScrollState = {
  /** The offset last reported by any registered tab screen. */
  scrollY: SharedValue<number>;
  /** The registered scrollables by tab route name; a page over the tab's first screen comes after it. */
  refs: Map<string, Scrollable[]>;
  scrollToTop: (tabKey: string) => void;
};

const TabBarScrollContext = createContext<TabBarScrollState | null>(null);

/** Carries the list positions and scrollables of the tab screens to the tab bar. */
export function TabBarScrollProvider({ children }: PropsWithChildren) {
  const scrollY = useSharedValue(0);
  const state = useMemo(() => {
    const refs = new Map<string, Scrollable[]>();
    return {
      scrollY,
      refs,
      scrollToTop: (tabKey: string) => scrollToTop(refs.get(tabKey)?.at(-1)),
    };
  }, [scrollY]);
  return <TabBarScrollContext.Provider value={state}>{children}</TabBarScrollContext.Provider>;
}

/** Null outside the main tabs. */
export function useTabBarScrollContext(): TabBarScrollState | null {
  return useContext(TabBarScrollContext);
}

function scrollToTop(node: Scrollable | undefined): void {
  if (!node) return;
  try {
    if ('scrollToLocation' in node) {
      node.scrollToLocation({ sectionIndex: 0, itemIndex: 0, viewPosition: 0, animated: true });
    } else if ('scrollToOffset' in node) {
      node.scrollToOffset({ offset: 0, animated: true });
    } else {
      node.scrollTo({ y: 0, animated: true });
    }
  } catch {
    // A list without rows throws here, and it is at its top already.
  }
}
