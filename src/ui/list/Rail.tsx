import { type Ref, useImperativeHandle, useRef } from 'react';
import {
  FlatList,
  type FlatListProps,
  ScrollView,
  type ScrollViewProps,
  StyleSheet,
} from 'react-native';

import { VIRTUALISES_ROWS } from '@/platform/layoutDirection';
import { useRailInput } from '@/platform/useRailInput';
import { spacing } from '@/ui/theme/theme';

import { LIST_PERF_PROPS } from './listPerformance';

type Spacing = {
  /** Between the items. */
  gap?: number;
  /** Before the first item and after the last. */
  inset?: number;
  /** Room above and below low items for their touch area and focus ring; takes no space. */
  overhang?: number;
};

type RailProps = ScrollViewProps & Spacing & { ref?: Ref<ScrollView | null> };

/** A horizontal row that scrolls by touch, mouse drag and keyboard. */
export function Rail({ ref, ...props }: RailProps) {
  const rail = useRef<ScrollView>(null);
  useImperativeHandle<ScrollView | null, ScrollView | null>(ref, () => rail.current, []);
  useRailInput(rail);
  return <ScrollView ref={rail} {...railProps(props)} />;
}

type RailListProps<Item> = FlatListProps<Item> & Spacing & { ref?: Ref<FlatList<Item> | null> };

/** A virtualised `Rail`, for rows that can grow long. */
export function RailList<Item>({ ref, ...props }: RailListProps<Item>) {
  const rail = useRef<FlatList<Item>>(null);
  useImperativeHandle<FlatList<Item> | null, FlatList<Item> | null>(ref, () => rail.current, []);
  useRailInput(rail);
  // A list never unmounts the items of its first batch.
  const batches = VIRTUALISES_ROWS ? LIST_PERF_PROPS : { initialNumToRender: props.data?.length };
  return <FlatList ref={rail} {...batches} {...railProps(props)} />;
}

function railProps<Props extends ScrollViewProps & Spacing>(props: Props) {
  const { gap = spacing.md, inset = spacing.lg, overhang = 0, ...scrollProps } = props;
  const { style, contentContainerStyle, ...others } = scrollProps;
  return {
    horizontal: true,
    showsHorizontalScrollIndicator: false,
    keyboardShouldPersistTaps: 'handled' as const,
    // In the browser even an inline 0 would win over the caller's style sheet.
    style: [styles.rail, overhang > 0 && { marginVertical: -overhang }, style],
    contentContainerStyle: [
      { gap, paddingHorizontal: inset },
      overhang > 0 && { paddingVertical: overhang },
      contentContainerStyle,
    ],
    ...others,
  };
}

const styles = StyleSheet.create({ rail: { flexGrow: 0, flexShrink: 0 } });
