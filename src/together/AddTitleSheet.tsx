import { useState } from 'react';
import { View, ScrollView, StyleSheet } from 'react-native';

import { titleKey } from '@/catalog/titleKey';
import type { TmdbSearchResult } from '@/catalog/tmdbRecords';
import { useAction } from '@/core/writing/useAction';
import { useTranslation } from '@/i18n/useTranslation';
import { showDialog } from '@/platform/dialog';
import type { GroupRecord, GroupItem } from '@/together/service/groupRecords';
import { isGroupError } from '@/together/service/groupRequests';
import { titleFitsGroup, groupSearchMode } from '@/together/service/groupRules';
import { addGroupItem, toNewGroupItem } from '@/together/service/items';
import {
  localizedGroupTitleMismatchMessage,
  localizedDuplicateGroupItemMessage,
  localizedGroupSearchPlaceholder,
  localizedMediaKind,
} from '@/together/texts/groupTexts';
import { SearchField } from '@/ui/controls/SearchField';
import { BottomSheet } from '@/ui/sheet/BottomSheet';
import { SheetHeader } from '@/ui/sheet/SheetHeader';
import { EmptyState } from '@/ui/states/EmptyState';
import { ErrorState } from '@/ui/states/ErrorState';
import { spacing } from '@/ui/theme/theme';

import { layout } from './layout';
import { TitleOptionRow } from './TitleOptionRow';
import { useGroupTitleSearch } from './useGroupTitleSearch';

type Props = {
  visible: boolean;
  title: string;
  group: GroupRecord | null | undefined;
  /** The group's titles, where they are known: they are marked, and refused as "Already added". */
  items?: GroupItem[];
  onAdded?: (item: GroupItem) => void;
  /** Another member may have added the title. */
  onFailed?: () => void;
  onClose: () => void;
};

const keyOf = (result: TmdbSearchResult) => titleKey(result.media_type, result.id);

/** Finds a title and suggests it to the group. The query outlives the sheet until one is added. */
export function AddTitleSheet({ visible, title, group, items, onAdded, onFailed, onClose }: Props) {
  const { t } = useTranslation();
  const [searchQuery, setSearchQuery] = useState('');
  const [searchError, setSearchError] = useState<string | null>(null);
  const search = useGroupTitleSearch(group, searchQuery);
  const itemsByKey = new Map(items?.map((item) => [titleKey(item.media_type, item.tmdb_id), item]));

  function close() {
    setSearchError(null);
    onClose();
  }
  function refuse(alert: 'notAllowed' | 'alreadyAdded' | 'add', message: string) {
    setSearchError(message);
    showDialog(t(`together.group.alerts.${alert}`), message);
  }
  const add = useAction(
    (groupId: string, result: TmdbSearchResult) =>
      addGroupItem(groupId, toNewGroupItem(result)).then((item) => onAdded?.(item)),
    {
      tag: '[together] adding a title failed:',
      keyOf: (_groupId, result) => keyOf(result),
      onSuccess: () => {
        close();
        setSearchQuery('');
      },
      onError: (message, error) => {
        const isDuplicate = items && isGroupError(error, 'together.rpc.alreadyInGroup');
        refuse(
          isDuplicate ? 'alreadyAdded' : 'add',
          message || t('together.group.errors.addTitle'),
        );
        onFailed?.();
      },
    },
  );

  function onAddTitle(result: TmdbSearchResult) {
    if (!group) return;
    const existing = itemsByKey.get(keyOf(result));
    if (!titleFitsGroup(group, result))
      return refuse('notAllowed', localizedGroupTitleMismatchMessage(t, group));
    if (existing)
      return refuse('alreadyAdded', localizedDuplicateGroupItemMessage(t, existing.status));
    setSearchError(null);
    void add.run(group.id, result);
  }

  return (
    <BottomSheet visible={visible} label={title} onClose={close} share={0.8}>
      <SheetHeader title={title} onClose={close} />
      <View style={layout.sheetBody}>
        <SearchField
          autoFocus
          value={searchQuery}
          onChangeText={(text) => {
            setSearchQuery(text);
            setSearchError(null);
          }}
          placeholder={localizedGroupSearchPlaceholder(t, groupSearchMode(group))}
          busy={search.isLoading}
          error={searchError}
        />
      </View>
      <ScrollView keyboardShouldPersistTaps="handled" style={styles.results}>
        {search.data.map((result) => (
          <TitleOptionRow
            key={keyOf(result)}
            title={result.title || result.name}
            posterPath={result.poster_path}
            facts={[localizedMediaKind(t, result.media_type)]}
            isAdded={itemsByKey.has(keyOf(result))}
            isBusy={add.busyKeys.includes(keyOf(result))}
            onPress={() => onAddTitle(result)}
          />
        ))}
        {search.error !== null && <ErrorState message={search.error} onRetry={search.reload} />}
        {search.isActive && !search.isLoading && search.error === null && !search.data.length && (
          <EmptyState message={t('together.group.poll.create.noResults')} />
        )}
      </ScrollView>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  results: { height: 360, flexGrow: 0, marginTop: spacing.sm, paddingHorizontal: spacing.sm },
});
