import { useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';

import type { TmdbSearchResult } from '@/catalog/tmdbRecords';
import { yearOf } from '@/core/values/calendarDay';
import { useTranslation } from '@/i18n/useTranslation';
import { showDialog } from '@/platform/dialog';
import { layout } from '@/together/layout';
import type { GroupItem, GroupRecord } from '@/together/service/groupRecords';
import { groupSearchMode, titleFitsGroup } from '@/together/service/groupRules';
import {
  localizedGroupSearchPlaceholder,
  localizedGroupTitleMismatchMessage,
  localizedMediaKind,
} from '@/together/texts/groupTexts';
import { TitleOptionRow } from '@/together/TitleOptionRow';
import { useGroupTitleSearch } from '@/together/useGroupTitleSearch';
import { SearchField } from '@/ui/controls/SearchField';
import { BottomSheet } from '@/ui/sheet/BottomSheet';
import { SheetHeader } from '@/ui/sheet/SheetHeader';
import { EmptyState } from '@/ui/states/EmptyState';
import { ErrorState } from '@/ui/states/ErrorState';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

type Props = {
  visible: boolean;
  title: string;
  group: GroupRecord | null;
  limit?: number;
  isBusy: boolean;
  /** For a new poll: the group's own titles, offered above the results. */
  groupPicks?: { items: GroupItem[]; onPick: (item: GroupItem) => void };
  /** Resolves to whether the title was added; otherwise the sheet stays open. */
  onAdd: (result: TmdbSearchResult) => Promise<boolean>;
  onClose: () => void;
};

/** Finds a title for a poll. The system's back button keeps the query. */
export function AddOptionSheet({
  visible,
  title,
  group,
  limit,
  isBusy,
  groupPicks,
  onAdd,
  onClose,
}: Props) {
  const { t } = useTranslation();
  const { height } = useWindowDimensions();
  const [query, setQuery] = useState('');
  const search = useGroupTitleSearch(visible ? group : null, query.trim(), limit);
  const picks = groupPicks?.items ?? [];

  function finish() {
    onClose();
    setQuery('');
  }

  async function add(result: TmdbSearchResult) {
    if (!titleFitsGroup(group, result)) {
      showDialog(
        t('together.group.alerts.notAllowed'),
        localizedGroupTitleMismatchMessage(t, group),
      );
    } else if (await onAdd(result)) finish();
  }

  const isEmpty = !!groupPicks && !search.data.length && !search.isLoading && search.error === null;
  return (
    <BottomSheet visible={visible} label={title} onClose={onClose} share={1}>
      <SheetHeader title={title} onBack={finish} />
      <View style={layout.sheetBody}>
        <SearchField
          autoFocus
          value={query}
          onChangeText={setQuery}
          busy={search.isLoading || isBusy}
          placeholder={
            group
              ? localizedGroupSearchPlaceholder(t, groupSearchMode(group))
              : t('together.group.poll.create.searchMoviesOrShows')
          }
        />
      </View>
      <ScrollView
        keyboardShouldPersistTaps="handled"
        style={{ height }}
        contentContainerStyle={styles.list}
      >
        {picks.length > 0 && <ListLabel text={t('together.group.poll.create.groupPicks')} />}
        {picks.map((item) => (
          <TitleOptionRow
            key={item.id}
            title={item.title}
            posterPath={item.poster_path}
            facts={[
              localizedMediaKind(t, item.media_type),
              t('together.group.poll.create.groupPickMeta'),
            ]}
            disabled={isBusy}
            onPress={() => {
              groupPicks?.onPick(item);
              finish();
            }}
          />
        ))}
        {groupPicks && (
          <ListLabel
            text={t(`together.group.poll.create.${picks.length ? 'searchResults' : 'suggested'}`)}
          />
        )}
        {search.data.map((result) => (
          <TitleOptionRow
            key={`${result.media_type}:${result.id}`}
            title={result.title || result.name}
            posterPath={result.poster_path}
            facts={[
              yearOf(result.release_date || result.first_air_date),
              localizedMediaKind(t, result.media_type),
            ]}
            disabled={isBusy}
            onPress={() => void add(result)}
          />
        ))}
        {search.error !== null && <ErrorState message={search.error} onRetry={search.reload} />}
        {isEmpty && (search.isActive || !picks.length) && (
          <EmptyState
            message={t(
              `together.group.poll.create.${search.isActive ? 'noResults' : 'searchToAdd'}`,
            )}
          />
        )}
      </ScrollView>
    </BottomSheet>
  );
}

function ListLabel({ text }: { text: string }) {
  return (
    <Text heading={3} weight="800" color="gray" style={styles.label}>
      {text}
    </Text>
  );
}

const styles = StyleSheet.create({
  list: { paddingHorizontal: spacing.sm, paddingTop: spacing.xs },
  label: { paddingHorizontal: spacing.md, paddingTop: spacing.md, paddingBottom: spacing.xs },
});
