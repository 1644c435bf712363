import { type Ref, useImperativeHandle, useRef } from 'react';
import {
  FlatList,
  type FlatListProps,
  ScrollView,
  type ScrollViewProps,
  StyleSheet,
} from 'react-native';

import type { PagedLoad } from '@/core/loading/usePagedLoad';
import { useBottomInset } from '@/ui/screen/insets';
import { ErrorState } from '@/ui/states/ErrorState';
import { Spinner } from '@/ui/states/Spinner';
import type { Scrollable } from '@/ui/tabBar/TabBarScrollProvider';
import { useTabBarScroll } from '@/ui/tabBar/useTabBarScroll';
import { spacing } from '@/ui/theme/theme';

import { AppRefreshControl } from './AppRefreshControl';
import { LIST_PERF_PROPS } from './listPerformance';

type PageProps<Node> = {
  ref?: Ref<Node | null>;
  /** On a tab's first screen, the tab's route name: scrolling fades the bar, the tab scrolls to the top. */
  tab?: string;
  refreshing?: boolean | null;
  /** Turns pull to refresh on. */
  onRefresh?: (() => void) | null;
  /** Side padding of the content. */
  inset?: number;
};

type ListProps<Item> = FlatListProps<Item> &
  PageProps<FlatList<Item>> & {
    /** Loads the next page at the end, with a spinner below the rows or the failure and a retry. */
    pages?: Partial<Pick<PagedLoad<unknown>, 'isLoadingMore' | 'loadMoreError' | 'loadMore'>>;
  };

/** A screen's virtualised list: clear of the tab bar, with pull to refresh and a paging footer. */
export function List<Item>({ pages = {}, ListFooterComponent, ...props }: ListProps<Item>) {
  const { isLoadingMore, loadMoreError = null, loadMore } = pages;
  const failure = loadMoreError !== null && (
    <ErrorState inline message={loadMoreError} onRetry={loadMore} />
  );
  return (
    <FlatList
      {...LIST_PERF_PROPS}
      // The spinner's coming and going reaches the end again, so a failed page waits for a tap.
      onEndReached={failure ? undefined : loadMore}
      onEndReachedThreshold={0.6}
      ListFooterComponent={
        isLoadingMore ? <Spinner style={styles.footer} /> : failure || ListFooterComponent
      }
      {...usePageProps<FlatList<Item>, typeof props>(props)}
    />
  );
}

/** The same for content that is no list. */
export function ScrollPage(props: ScrollViewProps & PageProps<ScrollView>) {
  return <ScrollView {...usePageProps<ScrollView, typeof props>(props)} />;
}

function usePageProps<Node extends Scrollable, Props extends ScrollViewProps & PageProps<Node>>(
  props: Props,
) {
  const { ref, tab, refreshing, onRefresh, inset = spacing.lg, ...scrollProps } = props;
  const { onScroll, contentContainerStyle, ...others } = scrollProps;
  const paddingBottom = useBottomInset();
  const tabBar = useTabBarScroll(tab ?? '');
  const node = useRef<Node>(null);
  useImperativeHandle<Node | null, Node | null>(ref, () => node.current);
  useImperativeHandle<Node | null, Node | null>(tab ? tabBar.ref : null, () => node.current);

  const reportScroll: ScrollViewProps['onScroll'] = (event) => {
    tabBar.onScroll(event);
    onScroll?.(event);
  };
  return {
    ref: node,
    onScroll: tab ? reportScroll : onScroll,
    scrollEventThrottle: 16,
    keyboardShouldPersistTaps: 'handled' as const,
    contentContainerStyle: [
      { flexGrow: 1, paddingHorizontal: inset, paddingBottom },
      contentContainerStyle,
    ],
    refreshControl: onRefresh ? (
      <AppRefreshControl refreshing={!!refreshing} onRefresh={onRefresh} />
    ) : undefined,
    ...others,
  };
}

const styles = StyleSheet.create({ footer: { paddingVertical: spacing.lg } });
