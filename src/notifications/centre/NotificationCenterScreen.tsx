import { useNavigation } from '@react-navigation/native';
import { StyleSheet } from 'react-native';

import { useToday } from '@/core/hooks/usePresentTime';
import { usePagedFocusLoad } from '@/core/loading/usePagedLoad';
import { logWarning } from '@/core/log';
import { clearBadge } from '@/core/notifications/localNotifications';
import { HOUR_MS } from '@/core/values/calendarDay';
import { useTranslation } from '@/i18n/useTranslation';
import { fetchNotifications, markAllRead } from '@/notifications/inbox';
import { routeNotification } from '@/notifications/routeNotification';
import { List } from '@/ui/list/List';
import { Screen } from '@/ui/screen/Screen';
import { ScreenHeader } from '@/ui/screen/ScreenHeader';
import { EmptyState } from '@/ui/states/EmptyState';
import { ErrorState } from '@/ui/states/ErrorState';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

import { groupIntoSections } from './inboxTexts';
import { NotificationRow } from './NotificationRow';

async function loadPage({ cursor }: { cursor?: string }) {
  const { rows, hasMore } = await fetchNotifications({ before: cursor });
  return { items: rows, hasMore, cursor: rows.at(-1)?.created_at };
}

/** The inbox. Opening it marks everything read; what was unread stays highlighted meanwhile. */
export function NotificationCenterScreen() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const inbox = usePagedFocusLoad(loadPage, {
    tag: '[notifications] inbox load failed:',
    // What was unread stays highlighted on the way back from an entry's page, but not the next day.
    gate: { ttlMs: HOUR_MS },
    idOf: (row) => row.id,
    // Only after the first page, which would otherwise come back already read.
    async onLoad() {
      await markAllRead().catch((error) =>
        logWarning('[notifications] marking read failed:', error),
      );
      if (navigation.isFocused()) await clearBadge();
    },
  });
  const entries = groupIntoSections(inbox.items, t, useToday()).flatMap(({ title, data }) =>
    data.map((row, index) => ({ row, heading: index === 0 ? title : null })),
  );

  return (
    <Screen>
      <ScreenHeader title={t('notifications.title')} centered />
      <List
        data={entries}
        keyExtractor={({ row }) => row.id}
        renderItem={({ item: { row, heading } }) => (
          <>
            {!!heading && (
              <Text heading={2} color="primary" weight="800" style={styles.heading}>
                {heading}
              </Text>
            )}
            <NotificationRow
              row={row}
              wasUnread={!row.is_read}
              onPress={() => routeNotification(navigation, row)}
            />
          </>
        )}
        ListEmptyComponent={
          inbox.isLoading ? (
            <Spinner style={styles.spinner} />
          ) : inbox.error !== null ? (
            <ErrorState message={inbox.error} onRetry={inbox.reload} />
          ) : (
            <EmptyState
              icon="notifications-off-outline"
              iconSize={34}
              title={t('notifications.emptyTitle')}
              message={t('notifications.emptySubDevHost')}
            />
          )
        }
        initialNumToRender={12}
        pages={inbox}
        onEndReachedThreshold={0.4}
      />
    </Screen>
  );
}

const styles = StyleSheet.create({
  heading: { marginTop: spacing.lg, marginBottom: spacing.xs },
  spinner: { marginTop: 40 },
});
