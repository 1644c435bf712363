/*
 * Shows feedback entries page by page, either the user's own or everyone's. The two screens differ
 * in where the rows come from and whether the viewer counts as an admin; both pass their paged
 * load to FeedbackList, which draws the count, the rows and the loading, error and empty states.
 * Pressing a row opens its thread with the row as a preview.
 */
import { useNavigation } from '@react-navigation/native';
import { useState } from 'react';
import { StyleSheet } from 'react-native';

import { getCurrentUserIsAdmin } from '@/core/account/adminAccess';
import { type PagedLoad, usePagedFocusLoad } from '@/core/loading/usePagedLoad';
import { useTranslation } from '@/i18n/useTranslation';
import { NO_FIGURE } from '@/ui/formatCompact';
import { List } from '@/ui/list/List';
import { Screen } from '@/ui/screen/Screen';
import { ScreenHeader } from '@/ui/screen/ScreenHeader';
import { EmptyState } from '@/ui/states/EmptyState';
import { ErrorState } from '@/ui/states/ErrorState';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

import { FEEDBACK_PAGE_SIZE, listAllFeedback, listMyFeedback, type UserFeedback } from './feedback';
import { FeedbackRow } from './FeedbackRow';

const PAGING = {
  tag: '[feedback] load failed:',
  // Also used as the list's key extractor, so paging and rendering agree on what identifies a row.
  idOf: (row: UserFeedback) => row.id,
  pageSize: FEEDBACK_PAGE_SIZE,
} as const;

/** The user's own feedback; for an admin, everyone's. */
export function MyFeedbackScreen() {
  // Undefined until a list has loaded; the screen looks like a user's own list until then.
  const [isAdmin, setIsAdmin] = useState<boolean>();
  const list = usePagedFocusLoad(
    async ({ offset }) => {
      // Once known, the answer is reused, so later pages come from the same source as the first
      // and their offsets fit together. If listing fails, it stays unknown and the next load asks
      // again.
      const asAdmin = isAdmin ?? (await getCurrentUserIsAdmin());
      const rows = await (asAdmin ? listAllFeedback : listMyFeedback)({ offset });
      // Kept only with its list: offline, the check says "no admin" about anyone.
      setIsAdmin(asAdmin);
      return rows;
    },
    { ...PAGING, gate: { ttlMs: 30_000 } },
  );
  return <FeedbackList list={list} asAdmin={!!isAdmin} />;
}

/**
 * No admin check happens here; the screen asks for everyone's feedback at once.
 */
export function AdminFeedbackScreen() {
  const list = usePagedFocusLoad(({ offset }) => listAllFeedback({ offset }), PAGING);
  return <FeedbackList list={list} asAdmin highlightsStatus />;
}

type Props = { list: PagedLoad<UserFeedback>; asAdmin: boolean; highlightsStatus?: boolean };

/**
 * By default a user's own list shows the status in colour and an admin's does not.
 * AdminFeedbackScreen turns it on explicitly, while an admin in MyFeedbackScreen gets the default.
 */
function FeedbackList({ list, asAdmin, highlightsStatus = !asAdmin }: Props) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const { items, isLoading } = list;
  // Separates "none" from "not known yet". A finished load without rows shows 0, a first load or a
  // failed one without rows shows the placeholder, and 20 rows with more to come show "20+". Rows
  // already present keep their count even after an error.
  const isKnown = items.length > 0 || (!isLoading && list.error === null);
  return (
    <Screen>
      <ScreenHeader title={t(asAdmin ? 'feedback.adminTitle' : 'feedback.title')}>
        <Text weight="700" color="gray" latin>
          {isKnown ? `${items.length}${list.hasMore ? '+' : ''}` : NO_FIGURE}
        </Text>
      </ScreenHeader>
      <List
        data={items}
        keyExtractor={PAGING.idOf}
        renderItem={({ item }) => (
          <FeedbackRow
            row={item}
            asAdmin={asAdmin}
            highlightsStatus={highlightsStatus}
            onPress={() =>
              navigation.navigate('FeedbackThread', { feedbackId: item.id, asAdmin, preview: item })
            }
          />
        )}
        ListEmptyComponent={
          isLoading ? (
            <Spinner fill />
          ) : list.error !== null ? (
            <ErrorState message={list.error} onRetry={list.reload} />
          ) : (
            <EmptyState
              icon="chatbubble-ellipses-outline"
              message={t(asAdmin ? 'feedback.adminEmpty' : 'feedback.empty')}
            />
          )
        }
        contentContainerStyle={styles.rows}
        refreshing={list.isRefreshing}
        onRefresh={list.refresh}
        pages={list}
        onEndReachedThreshold={0.4}
      />
    </Screen>
  );
}

const styles = StyleSheet.create({ rows: { gap: spacing.sm, paddingTop: spacing.sm } });
