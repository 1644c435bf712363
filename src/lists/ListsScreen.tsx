import { useNavigation } from '@react-navigation/native';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { unwrap } from '@/core/backend/result';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { useAction } from '@/core/writing/useAction';
import { useRetryId } from '@/core/writing/useRetryId';
import { useTranslation } from '@/i18n/useTranslation';
import { IconButton } from '@/ui/controls/IconButton';
import { OptionRow } from '@/ui/controls/OptionRow';
import { List } from '@/ui/list/List';
import { reconcileById } from '@/ui/list/reconcileById';
import { Screen } from '@/ui/screen/Screen';
import { ScreenHeader } from '@/ui/screen/ScreenHeader';
import { SectionHeader } from '@/ui/screen/SectionHeader';
import { ErrorState } from '@/ui/states/ErrorState';
import { useToast } from '@/ui/states/useToast';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { NEW_LIST_FIELDS } from './ListFormFields';
import { type ListDraft, ListFormSheet } from './ListFormSheet';
import { CardSkeletons, ListRow } from './ListRow';
import { LISTS_TTL_MS, sortListsEmptyLast } from './listRules';
import { createList, getMyListsWithFollowed, type ListFields } from './service/listService';
import type { ListRecord } from './service/records';

/** English in both languages. */
const ENTRIES = [
  {
    route: 'OfficialLists',
    icon: 'sparkles',
    title: 'Official Lists',
    hint: 'Curated collections & live picks',
  },
  {
    route: 'CollectionsHome',
    icon: 'layers',
    title: 'Collections',
    hint: 'Franchises & cinematic universes',
  },
  {
    route: 'EntitiesHome',
    icon: 'business',
    title: 'Studios & Networks',
    hint: 'Streaming services, networks & studios',
  },
] as const;

type Row = { key: string } & ({ list: ListRecord } | { heading: string } | { emptyText: string });

/** Nothing for lists that could not be read. */
function sectionRows(
  key: string,
  lists: ListRecord[] | undefined,
  heading: string,
  emptyText: string,
): Row[] {
  if (!lists) return [];
  const rows = sortListsEmptyLast(lists).map((list) => ({ key: `${key}-${list.id}`, list }));
  return [{ key, heading }, ...(rows.length > 0 ? rows : [{ key: `${key}-empty`, emptyText }])];
}

/** The member's own lists and those they follow, below the ways into the curated ones. */
export function ListsScreen() {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const navigation = useNavigation();
  const { toast, showToast } = useToast();
  const [draft, setDraft] = useState<ListDraft | null>(null);
  const openList = (listId: string) => navigation.navigate('ListDetail', { listId });

  const lists = useFocusLoad(async () => unwrap(await getMyListsWithFollowed()), {
    tag: '[Lists] load failed:',
    gate: { ttlMs: LISTS_TTL_MS, domains: ['lists'] },
    followsWrites: true,
    merge: (shown, loaded) => ({
      owned: reconcileById(shown.owned, loaded.owned),
      followed: reconcileById(shown.followed, loaded.followed),
    }),
  });

  const withId = useRetryId();
  const create = useAction(
    (fields: ListFields) =>
      withId(fields, async (id) => unwrap(await createList({ ...fields, id }))),
    {
      tag: '[Lists] create failed:',
      onSuccess(list) {
        setDraft(null);
        lists.setData((shown) => ({
          ...shown,
          owned: [list, ...shown.owned.filter(({ id }) => id !== list.id)],
        }));
        if (navigation.isFocused()) openList(list.id);
      },
      onError(message) {
        const error = message || t('lists.createError');
        setDraft((shown) => shown && { ...shown, error });
        // The sheet may have been closed meanwhile.
        showToast(error);
      },
    },
  );

  const { owned, followed } = lists.data ?? {};
  const rows = [
    ...sectionRows('owned', owned, t('lists.sections.yours'), t('lists.empty.owned')),
    ...sectionRows('followed', followed, t('lists.sections.following'), t('lists.empty.followed')),
  ];

  function renderRow({ item: row }: { item: Row }) {
    if ('list' in row) return <ListRow list={row.list} onPress={() => openList(row.list.id)} />;
    if ('heading' in row) return <SectionHeader title={row.heading} style={styles.section} />;
    return (
      <Text color="gray" style={styles.empty}>
        {row.emptyText}
      </Text>
    );
  }

  return (
    <Screen>
      <ScreenHeader title={t('lists.title')} large style={styles.header}>
        {!lists.isLoading && (
          <IconButton
            icon="add"
            label={t('lists.createButton')}
            iconSize={22}
            color="onPrimary"
            background="primary"
            haptic
            onPress={() => setDraft({ fields: NEW_LIST_FIELDS })}
          />
        )}
      </ScreenHeader>
      <List
        data={rows}
        renderItem={renderRow}
        initialNumToRender={10}
        contentContainerStyle={styles.rows}
        refreshing={lists.isRefreshing}
        onRefresh={lists.refresh}
        ListHeaderComponent={
          lists.isLoading ? (
            <CardSkeletons count={4} height={90} />
          ) : (
            <View style={styles.entries}>
              {ENTRIES.map(({ route, icon, title, hint }) => (
                <OptionRow
                  key={route}
                  icon={icon}
                  iconColor="primary"
                  label={title}
                  caption={hint}
                  chevron
                  style={styles.entry}
                  labelStyle={styles.entryTitle}
                  onPress={() => navigation.navigate(route)}
                />
              ))}
              {lists.error && (
                <ErrorState
                  inline
                  color="danger"
                  message={lists.error}
                  onRetry={lists.reload}
                  style={styles.error}
                />
              )}
            </View>
          )
        }
      />
      <ListFormSheet
        draft={draft}
        onChange={setDraft}
        heading={t('lists.newTitle')}
        saveLabel={t('lists.create')}
        isSaving={create.isBusy}
        titleAutoFocus
        onSave={(fields) => {
          setDraft({ fields });
          void create.run(fields);
        }}
      />
      {toast}
    </Screen>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    header: { minHeight: 48, paddingBottom: spacing.md },
    rows: { gap: 10 },
    entries: { gap: spacing.sm },
    entry: {
      paddingVertical: spacing.md,
      borderColor: colors.border,
      borderRadius: radius.lg,
      backgroundColor: colors.card,
    },
    entryTitle: { fontWeight: '800' },
    error: { paddingHorizontal: 0, paddingTop: spacing.sm, paddingBottom: 0 },
    section: { marginTop: spacing.md, marginBottom: 0 },
    empty: { lineHeight: 21 },
  });
