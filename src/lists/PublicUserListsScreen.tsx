import { useNavigation } from '@react-navigation/native';
import { StyleSheet, View } from 'react-native';

import { unwrap } from '@/core/backend/result';
import { usePagedFocusLoad } from '@/core/loading/usePagedLoad';
import { useAction } from '@/core/writing/useAction';
import { useTranslation } from '@/i18n/useTranslation';
import { Button } from '@/ui/controls/Button';
import { List } from '@/ui/list/List';
import { Screen } from '@/ui/screen/Screen';
import { ScreenHeader } from '@/ui/screen/ScreenHeader';
import { EmptyState } from '@/ui/states/EmptyState';
import { ErrorState } from '@/ui/states/ErrorState';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { CardSkeletons, ListRow } from './ListRow';
import { withFollowChange } from './listRules';
import { followList, getPublicUserLists, unfollowList } from './service/listService';
import type { ListRecord } from './service/records';

const PAGE_SIZE = 10;

/** Everybody's public lists, to open or follow. */
export function PublicUserListsScreen() {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const navigation = useNavigation();
  const lists = usePagedFocusLoad(
    async ({ offset }) => unwrap(await getPublicUserLists({ limit: PAGE_SIZE, offset })),
    { tag: '[PublicUserLists] load failed:', idOf: (list) => list.id },
  );

  const follow = useAction(
    async (list: ListRecord) =>
      unwrap(await (list.isFollowed ? unfollowList : followList)(list.id)),
    {
      tag: '[PublicUserLists] follow failed:',
      keyOf: (list) => list.id,
      onSuccess: (changed, { id }) => lists.setItems((rows) => withFollowChange(rows, id, changed)),
    },
  );

  function renderEmpty() {
    if (lists.isLoading) return <CardSkeletons count={4} height={72} />;
    if (lists.error) return <ErrorState message={lists.error} onRetry={lists.reload} />;
    return <EmptyState message={t('publicLists.empty')} />;
  }

  return (
    <Screen>
      <ScreenHeader title={t('publicLists.pageTitle')} centered />
      <Text size={12.5} color="gray" style={styles.lede}>
        {t('publicLists.description')}
      </Text>
      <List
        data={lists.items}
        initialNumToRender={PAGE_SIZE}
        contentContainerStyle={styles.rows}
        renderItem={({ item: list }) => (
          <ListRow
            list={list}
            onPress={() => navigation.navigate('ListDetail', { listId: list.id })}
            trailing={
              <FollowControl
                list={list}
                isBusy={follow.busyKeys.includes(list.id)}
                onPress={() => void (follow.isBusy || follow.run(list))}
              />
            }
          />
        )}
        ListEmptyComponent={renderEmpty()}
        ListFooterComponent={
          lists.hasMore ? (
            <Button
              variant="outline"
              label={t('publicLists.loadMore')}
              busy={lists.isLoadingMore}
              onPress={lists.loadMore}
            />
          ) : null
        }
      />
    </Screen>
  );
}

type ControlProps = { list: ListRecord; isBusy: boolean; onPress: () => void };

function FollowControl({ list, isBusy, onPress }: ControlProps) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  if (list.relation === 'owned') {
    return (
      <View style={[styles.control, styles.yours]}>
        <Text size={12.5} weight="700" color="gray" align="center">
          {t('publicLists.yours')}
        </Text>
      </View>
    );
  }
  return (
    <Button
      variant={list.isFollowed ? 'secondary' : 'primary'}
      size="small"
      pill
      haptic
      label={t(list.isFollowed ? 'publicLists.following' : 'publicLists.follow')}
      accessibilityHint={list.title}
      busy={isBusy}
      onPress={onPress}
      style={styles.control}
    />
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    lede: { paddingHorizontal: spacing.lg, paddingBottom: spacing.md, lineHeight: 19 },
    rows: { gap: 10 },
    control: { minWidth: 84, paddingHorizontal: spacing.sm },
    yours: {
      height: 36,
      justifyContent: 'center',
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: radius.pill,
      backgroundColor: colors.card,
    },
  });
