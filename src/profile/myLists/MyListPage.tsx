import type { ComponentProps, ReactElement, ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { CHEVRON_FORWARD } from '@/i18n/directionIcons';
import { PressableScale } from '@/ui/controls/PressableScale';
import { NO_FIGURE } from '@/ui/formatCompact';
import { Icon } from '@/ui/Icon';
import type { IconName } from '@/ui/iconName';
import { useLineLimit } from '@/ui/largeText';
import { Card } from '@/ui/list/Card';
import { List } from '@/ui/list/List';
import { Screen } from '@/ui/screen/Screen';
import { ScreenHeader } from '@/ui/screen/ScreenHeader';
import { EmptyState } from '@/ui/states/EmptyState';
import { ErrorState } from '@/ui/states/ErrorState';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { radius, spacing } from '@/ui/theme/theme';

export const MY_LIST_TTL_MS = 60_000;

type PageProps<Item> = {
  title: string;
  icon: IconName;
  emptyText: string;
  items: Item[];
  /** The result of a loading hook, with or without pages. */
  load: {
    isLoading: boolean;
    isRefreshing: boolean;
    error: string | null;
    reload: () => void;
    refresh: () => void;
    hasMore?: boolean;
  } & ComponentProps<typeof List>['pages'];
  renderItem: (item: Item) => ReactElement;
};

/** The frame of the profile's lists: a header with the count, then the rows. */
export function MyListPage<Item extends { id: string }>(props: PageProps<Item>) {
  const { title, icon, emptyText, items, load, renderItem } = props;
  const isKnown = items.length > 0 || (!load.isLoading && load.error === null);
  return (
    <Screen>
      <ScreenHeader title={title}>
        <Text latin weight="700" color="gray">
          {isKnown ? `${items.length}${load.hasMore ? '+' : ''}` : NO_FIGURE}
        </Text>
      </ScreenHeader>
      {load.isLoading ? (
        <Spinner style={styles.spinner} />
      ) : (
        <List
          data={items}
          renderItem={({ item }) => renderItem(item)}
          contentContainerStyle={styles.rows}
          refreshing={load.isRefreshing}
          onRefresh={load.refresh}
          pages={load}
          onEndReachedThreshold={0.4}
          ListEmptyComponent={
            load.error === null ? (
              <EmptyState icon={icon} message={emptyText} />
            ) : (
              <ErrorState message={load.error} onRetry={load.reload} />
            )
          }
        />
      )}
    </Screen>
  );
}

type CardProps = {
  picture: ReactNode;
  title: string;
  titleLines?: number;
  /** Before the chevron. */
  trailing?: ReactNode;
  /** Shows a spinner in place of the chevron and ignores presses. */
  busy?: boolean;
  onPress?: () => void;
  /** The lines under the title. */
  children: ReactNode;
};

export function MyListCard(props: CardProps) {
  const { picture, title, titleLines, trailing, busy = false, onPress, children } = props;
  const lineLimit = useLineLimit();
  return (
    <PressableScale
      accessibilityRole="button"
      hitSlop={0}
      disabled={busy || !onPress}
      onPress={onPress}
    >
      <Card style={styles.card}>
        {picture}
        <View style={styles.texts}>
          <Text size={14.5} weight="700" numberOfLines={titleLines ?? lineLimit}>
            {title}
          </Text>
          {children}
        </View>
        {trailing}
        {busy ? <Spinner /> : onPress && <Icon name={CHEVRON_FORWARD} size={16} color="gray" />}
      </Card>
    </PressableScale>
  );
}

const styles = StyleSheet.create({
  spinner: { marginTop: 40 },
  rows: { gap: spacing.sm, paddingTop: spacing.xs },
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    padding: 10,
    borderRadius: radius.md,
  },
  texts: { flex: 1, gap: spacing.xs },
});
