import { CommonActions, useNavigation } from '@react-navigation/native';
import { Platform, StyleSheet } from 'react-native';

import { requireUserId } from '@/core/account/currentUser';
import type { MediaType } from '@/core/backend/database';
import { useToday } from '@/core/hooks/usePresentTime';
import { usePagedFocusLoad } from '@/core/loading/usePagedLoad';
import { useRouteParams } from '@/core/navigation';
import { HOUR_MS } from '@/core/values/calendarDay';
import { localizedActivitySectionLabel } from '@/i18n/dateLabels';
import type { Translate } from '@/i18n/textKeys';
import { useTranslation } from '@/i18n/useTranslation';
import { SegmentedBar } from '@/ui/controls/SegmentedBar';
import { List } from '@/ui/list/List';
import { Screen } from '@/ui/screen/Screen';
import { ScreenHeader } from '@/ui/screen/ScreenHeader';
import { EmptyState } from '@/ui/states/EmptyState';
import { ErrorState } from '@/ui/states/ErrorState';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { getActivityFeedPage, type KeyedActivity } from './activityFeed';
import type { ActivityEntry } from './activityGroups';
import { ActivityRow, openActivity } from './ActivityRow';

declare global {
  interface RouteParams {
    ActivityScreen: { filter?: 'all' | MediaType } | undefined;
  }
}

const PAGE_SIZE = 20;

const FILTERS = [
  { key: 'all', label: 'all', icon: 'albums-outline', empty: 'emptyShort' },
  { key: 'tv', label: 'shows', icon: 'tv-outline', empty: 'emptyEpisodes' },
  { key: 'movie', label: 'movies', icon: 'film-outline', empty: 'emptyMovies' },
] as const;

type Cursor = { before: string | null; seenKeys: ReadonlySet<string> };

async function loadPage(mediaType: MediaType | null, cursor: Cursor | undefined) {
  const options = { ...cursor, pageSize: PAGE_SIZE, mediaType };
  const { entries, nextBefore, done } = await getActivityFeedPage(await requireUserId(), options);
  const seenKeys = new Set([...(cursor?.seenKeys ?? []), ...entries.map((entry) => entry.key)]);
  return { items: entries, hasMore: !done, cursor: { before: nextBefore, seenKeys } };
}

type Heading = { key: string; heading: string };

/** The entries with a heading before each run that has the same date label. */
function groupIntoSections(t: Translate, entries: KeyedActivity[], today: Date) {
  const lines: (Heading | KeyedActivity)[] = [];
  const headingIndices: number[] = [];
  let current: string | undefined;
  for (const entry of entries) {
    const heading = localizedActivitySectionLabel(t, entry.at, today);
    if (heading !== current) {
      headingIndices.push(lines.length);
      lines.push({ key: `section:${entry.key}`, heading });
      current = heading;
    }
    lines.push(entry);
  }
  return { lines, headingIndices };
}

/** The user's whole history, entry by entry, in date sections. */
export function ActivityScreen() {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const navigation = useNavigation();
  // The choice is kept in the route, so opening the screen again with a filter always applies it.
  const requested = useRouteParams('ActivityScreen')?.filter;
  const filter = FILTERS.find(({ key }) => key === requested) ?? FILTERS[0];
  const history = usePagedFocusLoad<KeyedActivity, Cursor>(
    ({ cursor }) => loadPage(filter.key === 'all' ? null : filter.key, cursor),
    {
      tag: '[activityFeed] page failed:',
      key: filter.key,
      gate: { ttlMs: HOUR_MS, domains: ['watchlist', 'watchLog', 'lists', 'ratings'] },
      idOf: (entry) => entry.key,
    },
  );
  const { lines, headingIndices } = groupIntoSections(t, history.items, useToday());
  const open = (entry: ActivityEntry) => openActivity(navigation, entry);

  return (
    <Screen>
      <ScreenHeader title={t('activity.title')} centered />
      <SegmentedBar
        variant="underline"
        height={44}
        label={t('activity.filterAria')}
        segments={FILTERS.map(({ key, icon, label }) => ({
          key,
          icon,
          label: t(`activity.filters.${label}`),
        }))}
        value={filter.key}
        onChange={(key) => navigation.dispatch(CommonActions.setParams({ filter: key }))}
        style={styles.filters}
      />
      {history.isLoading ? (
        <Spinner color="ink" style={styles.spinner} />
      ) : (
        <List
          data={lines}
          // In the browser, headings that stick leave the list blank once its first rows are recycled.
          stickyHeaderIndices={Platform.OS === 'web' ? undefined : headingIndices}
          initialNumToRender={14}
          renderItem={({ item, index }) =>
            'heading' in item ? (
              <Text heading={2} size={13} weight="800" color="primary" style={styles.heading}>
                {item.heading}
              </Text>
            ) : (
              <ActivityRow
                log={item}
                onPress={open}
                bordered={index + 1 < lines.length && !headingIndices.includes(index + 1)}
              />
            )
          }
          pages={history}
          onEndReachedThreshold={0.4}
          ListEmptyComponent={
            history.error === null ? (
              <EmptyState icon={filter.icon} message={t(`activity.${filter.empty}`)} />
            ) : (
              <ErrorState message={history.error} onRetry={history.reload} />
            )
          }
        />
      )}
    </Screen>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    filters: { marginHorizontal: spacing.lg },
    spinner: { marginTop: 40 },
    heading: { paddingTop: spacing.lg, paddingBottom: spacing.sm, backgroundColor: colors.bg },
  });
