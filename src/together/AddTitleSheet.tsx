import { useState } from 'react';
import { View, ScrollView, StyleSheet } from 'react-native';

import { posterUrl } from '@/catalog/images';
import type { TmdbSearchResult } from '@/catalog/tmdbRecords';
import { useAction } from '@/core/useAction';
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
} from '@/together/texts/groupTexts';
import { Icon } from '@/ui/Icon';
import { Poster } from '@/ui/Poster';
import { PressableScale } from '@/ui/PressableScale';
import { SearchField } from '@/ui/SearchField';
import { BottomSheet } from '@/ui/sheet/BottomSheet';
import { SheetHeader } from '@/ui/sheet/SheetHeader';
import { Spinner } from '@/ui/Spinner';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme';

import { layout } from './layout';
import { useGroupTitleSearch } from './useGroupTitleSearch';

type Props = {
  visible: boolean;
  title: string;
  group: GroupRecord | null | undefined;
  /** The group's titles, where they are known: they are marked, and refused as "Already added". */
  items?: GroupItem[];
  onAdded: (item: GroupItem) => void;
  /** The title may be in the group all the same: a response can be lost. */
  onFailed?: () => void;
  onClose: () => void;
};

const mediaTypeOf = (result: TmdbSearchResult) => (result.media_type === 'tv' ? 'tv' : 'movie');
const keyOf = (result: TmdbSearchResult) => `${mediaTypeOf(result)}:${result.id}`;

/** Finds a title and suggests it to the group. The query outlives the sheet until one is added. */
export function AddTitleSheet({ visible, title, group, items, onAdded, onFailed, onClose }: Props) {
  const { t } = useTranslation();
  const [searchQuery, setSearchQuery] = useState('');
  const [searchError, setSearchError] = useState<string | null>(null);
  const search = useGroupTitleSearch(group, searchQuery);
  const itemsByKey = new Map(items?.map((item) => [`${item.media_type}:${item.tmdb_id}`, item]));

  function close() {
    setSearchError(null);
    onClose();
  }
  function refuse(alert: 'notAllowed' | 'alreadyAdded' | 'add', message: string) {
    setSearchError(message);
    showDialog(t(`together.group.alerts.${alert}`), message);
  }
  const add = useAction(
    (groupId: string, result: TmdbSearchResult) => addGroupItem(groupId, toNewGroupItem(result)),
    {
      tag: '[together] adding a title failed:',
      keyOf: (_groupId, result) => keyOf(result),
      onSuccess: (item) => {
        close();
        setSearchQuery('');
        onAdded(item);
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
        {search.data.map((result) => {
          const isAdded = itemsByKey.has(keyOf(result));
          const kind = mediaTypeOf(result) === 'tv' ? 'mediaTv' : 'mediaMovie';
          return (
            <PressableScale
              key={keyOf(result)}
              accessibilityRole="button"
              hitSlop={0}
              onPress={() => onAddTitle(result)}
              style={[layout.row, styles.result]}
            >
              <Poster uri={posterUrl(result.poster_path, 'w92')} width={40} radius={6} />
              <View style={layout.texts}>
                <Text weight="700" numberOfLines={1}>
                  {result.title || result.name}
                </Text>
                <Text variant="caption" color={isAdded ? 'danger' : 'gray'}>
                  {t(`together.group.suggest.${isAdded ? 'alreadyAdded' : kind}`)}
                </Text>
              </View>
              {add.busyKeys.includes(keyOf(result)) ? (
                <Spinner />
              ) : (
                !isAdded && <Icon name="add-circle" size={24} color="primary" />
              )}
            </PressableScale>
          );
        })}
      </ScrollView>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  results: { height: 360, flexGrow: 0, marginTop: spacing.sm },
  result: { paddingHorizontal: spacing.lg + spacing.xs, paddingVertical: 6 },
});
