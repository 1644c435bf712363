/*
 * Shows one discover section in full, chosen by a route parameter, with paging, refresh and follow
 * buttons on the member cards. The outer component checks the parameter and shows a message for an
 * unknown section; the inner one loads and draws the rows. Each page adds its members to the
 * cursor, and the next request excludes them. The loaded rows also supply the member ids for the
 * follow states.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';

import { usePagedFocusLoad } from '@/core/loading/usePagedLoad';
import { useRouteParams } from '@/core/navigation';
import { HOUR_MS } from '@/core/values/calendarDay';
import { useTranslation } from '@/i18n/useTranslation';
import { useFollowStates } from '@/social/follows/useFollowStates';
import { List } from '@/ui/list/List';
import { Screen } from '@/ui/screen/Screen';
import { ScreenHeader } from '@/ui/screen/ScreenHeader';
import { EmptyState } from '@/ui/states/EmptyState';
import { ErrorState } from '@/ui/states/ErrorState';
import { Spinner } from '@/ui/states/Spinner';

import { DiscoverActiveRow, DiscoverUserCard } from './DiscoverRows';
import { type DiscoverRow, getDiscoverSection, isActiveItem, memberIdOf } from './discoverService';
import { type DiscoverSectionId, isDiscoverSectionId, localizedDiscoverSection } from './sections';

declare global {
  interface RouteParams {
    DiscoverSeeAll: { section?: string } | undefined;
  }
}

/** Every row of one discover section. */
export function DiscoverSeeAllScreen() {
  const { t } = useTranslation();
  // The params and `section` may both be missing, and the string can be any text, so it is checked
  // before use.
  const section = useRouteParams('DiscoverSeeAll')?.section;
  // The key remounts the list when the section changes, so the rows and the insufficient flag of
  // one section do not carry over to the next.
  return isDiscoverSectionId(section) ? (
    <Screen>
      <ScreenHeader {...localizedDiscoverSection(t, section)} />
      <SectionList key={section} section={section} />
    </Screen>
  ) : (
    <Screen>
      <ScreenHeader title={t('discover.defaultTitle')} />
      <EmptyState message={t('discover.unknownSection')} style={styles.message} />
    </Screen>
  );
}

function SectionList({ section }: { section: DiscoverSectionId }) {
  const { t } = useTranslation();
  const [isInsufficient, setInsufficient] = useState(false);
  // Pages go by who is shown, not by offset: the backend leaves followed members out, so each follow
  // made here would move the later rows up and skip one.
  const rows = usePagedFocusLoad<DiscoverRow, string[]>(
    async ({ cursor: shownIds = [] }) => {
      // The offset stays at its default of 0. After a first page of 20 members the cursor holds 20
      // ids, and the second request asks for 20 more outside them.
      const page = await getDiscoverSection(section, { exclude: shownIds });
      setInsufficient(page.insufficient_data);
      return {
        items: page.items,
        hasMore: page.has_more,
        cursor: [...shownIds, ...page.items.map(memberIdOf)],
      };
    },
    {
      tag: '[discover] section failed:',
      gate: { ttlMs: HOUR_MS },
      // Rows are told apart by their own id, while the cursor holds member ids; for an action the
      // member's id is in `user.id`.
      idOf: (row) => row.id,
      endsWithoutNewItems: true,
    },
  );
  const follows = useFollowStates(rows.items.map(memberIdOf));

  if (rows.isLoading) return <Spinner fill />;
  // Compared with null because an error may carry an empty message, which then gets the translated
  // text. An error with rows already loaded leaves the list on screen.
  if (rows.error !== null && !rows.items.length)
    return (
      <ErrorState
        color="danger"
        message={rows.error || t('discover.loadSectionFailed')}
        onRetry={rows.reload}
      />
    );
  if (isInsufficient)
    return <EmptyState message={t('discover.insufficientData')} style={styles.message} />;
  return (
    <List
      data={rows.items}
      keyExtractor={(row) => row.id}
      renderItem={({ item }) =>
        isActiveItem(item) ? (
          <DiscoverActiveRow item={item} />
        ) : (
          <DiscoverUserCard user={item} following={follows.get(item.id)} />
        )
      }
      ListEmptyComponent={
        <EmptyState message={t('discover.noPeopleFound')} style={styles.message} />
      }
      refreshing={rows.isRefreshing}
      onRefresh={rows.refresh}
      pages={rows}
      onEndReachedThreshold={0.4}
    />
  );
}

const styles = StyleSheet.create({ message: { marginTop: 40 } });
