import { StackActions, useNavigation } from '@react-navigation/native';
import { StyleSheet, View } from 'react-native';

import { errorMessage } from '@/core/backend/errorMessage';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { useRouteParams } from '@/core/navigation';
import { useAction } from '@/core/writing/useAction';
import { CHEVRON_FORWARD } from '@/i18n/directionIcons';
import type { Translate } from '@/i18n/textKeys';
import { useTranslation } from '@/i18n/useTranslation';
import { showDialog } from '@/platform/dialog';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Icon } from '@/ui/Icon';
import { List } from '@/ui/list/List';
import { Avatar } from '@/ui/pictures/Avatar';
import { Screen } from '@/ui/screen/Screen';
import { ScreenHeader } from '@/ui/screen/ScreenHeader';
import { EmptyState } from '@/ui/states/EmptyState';
import { ErrorState } from '@/ui/states/ErrorState';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { FollowButton } from './FollowButton';
import { type FollowKind, type FollowListEntry, listProfileFollows, setFollowing } from './follows';
import { useFollowChanges } from './useFollowChanges';

declare global {
  interface RouteParams {
    UserFollowList: { username: string; displayName?: string | null; kind?: FollowKind };
  }
}

const getUserFollowTitle = (t: Translate, kind: FollowKind) => t(`userFollow.${kind}`);

const getUserFollowCountLabel = (t: Translate, kind: FollowKind, count: number) =>
  t(`userFollow.count.${kind}`, { count });

function getUserFollowEmptyMessage(
  t: Translate,
  kind: FollowKind,
  isPrivate: boolean,
  name: string,
): string {
  return kind === 'followers'
    ? t(isPrivate ? 'userFollow.empty.hidesFollowers' : 'userFollow.empty.noFollowers', { name })
    : t(isPrivate ? 'userFollow.empty.hidesFollowing' : 'userFollow.empty.notFollowingAnyone', {
        name,
      });
}

/** A member's followers, or the members they follow. */
export function UserFollowListScreen() {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const params = useRouteParams('UserFollowList');
  const username = params.username.trim();
  const kind = params.kind === 'following' ? 'following' : 'followers';

  function alert(title: 'loadFailed' | 'refreshFailed' | 'updateFollow', message: string) {
    showDialog(t(`userFollow.errors.${title}`), message || t('userFollow.errors.tryAgain'));
  }

  const list = useFocusLoad(
    ({ isRefresh, isStale }) =>
      listProfileFollows(username, kind).catch((error: unknown) => {
        if (!isStale()) alert(isRefresh ? 'refreshFailed' : 'loadFailed', errorMessage(error));
        throw error;
      }),
    { tag: '[follows] list failed:', key: [username, kind], onForeground: false },
  );
  const people = list.data?.people ?? [];

  useFollowChanges((id, viewerIsFollowing) =>
    list.setData((shown) => ({
      ...shown,
      people: shown.people.map((one) => (one.id === id ? { ...one, viewerIsFollowing } : one)),
    })),
  );

  const follow = useAction((id: string, wanted: boolean) => setFollowing(id, wanted), {
    tag: '[follows] follow failed:',
    keyOf: (id) => id,
    onError: (message) => alert('updateFollow', message),
  });

  return (
    <Screen>
      <ScreenHeader centered title={getUserFollowTitle(t, kind)} subtitle={`\u200E@${username}`} />
      {list.isLoading ? (
        <Spinner fill />
      ) : (
        <List
          data={people}
          keyExtractor={(person) => person.id}
          renderItem={({ item }) => (
            <PersonRow
              person={item}
              isBusy={follow.busyKeys.includes(item.id)}
              onToggle={() => follow.isBusy || follow.run(item.id, !item.viewerIsFollowing)}
            />
          )}
          ListHeaderComponent={
            people.length ? (
              <Text variant="caption" color="gray" style={styles.count}>
                {getUserFollowCountLabel(t, kind, people.length)}
              </Text>
            ) : null
          }
          ListEmptyComponent={
            list.data ? (
              <EmptyState
                message={getUserFollowEmptyMessage(
                  t,
                  kind,
                  list.data.private,
                  params.displayName || username,
                )}
                style={styles.empty}
              />
            ) : (
              <ErrorState message={t('userFollow.errors.loadFailed')} onRetry={list.reload} />
            )
          }
          refreshing={list.isRefreshing}
          onRefresh={list.refresh}
        />
      )}
    </Screen>
  );
}

function stubPublicProfile({ id, username, displayName, avatarUrl }: FollowListEntry) {
  return { id, username, displayName, avatarUrl };
}

function PersonRow({
  person,
  isBusy,
  onToggle,
}: {
  person: FollowListEntry;
  isBusy: boolean;
  onToggle: () => void;
}) {
  const navigation = useNavigation();
  const styles = useStyles(getStyles);
  const { username, displayName, avatarUrl } = person;
  const params = { username, profile: stubPublicProfile(person) };
  return (
    <View style={[styles.line, styles.row]}>
      <PressableScale
        accessibilityRole="link"
        onPress={() => navigation.dispatch(StackActions.push('PublicProfile', params))}
        outerStyle={styles.fill}
        style={styles.line}
      >
        <Avatar uri={avatarUrl} name={displayName} size={44} />
        <View style={styles.fill}>
          <Text size={14.5} weight="700" numberOfLines={1}>
            {displayName}
          </Text>
          <Text latin size={12.5} color="gray" numberOfLines={1}>{`@${username}`}</Text>
        </View>
        <Icon name={CHEVRON_FORWARD} size={16} color="gray" />
      </PressableScale>
      {!person.isSelf && (
        <FollowButton
          pill
          size="small"
          name={displayName}
          following={person.viewerIsFollowing}
          busy={isBusy}
          onPress={onToggle}
          style={styles.button}
        />
      )}
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    count: { marginVertical: spacing.sm },
    empty: { marginTop: 80 },
    line: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
    row: {
      paddingVertical: 10,
      borderBottomWidth: StyleSheet.hairlineWidth,
      borderColor: colors.border,
    },
    fill: { flex: 1 },
    button: { minWidth: 92 },
  });
