import { useNavigation } from '@react-navigation/native';
import { StyleSheet, View } from 'react-native';

import {
  ENTITY_TYPE,
  findCatalogEntityId,
  type FollowedEntity,
  listFollowedEntities,
} from '@/catalog/followedEntities';
import { posterUrl } from '@/catalog/images';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { useRouteParams } from '@/core/navigation';
import { useAction } from '@/core/writing/useAction';
import { useTranslation } from '@/i18n/useTranslation';
import { showDialog } from '@/platform/dialog';
import { Icon } from '@/ui/Icon';
import { reconcileById } from '@/ui/list/reconcileById';
import { Avatar } from '@/ui/pictures/Avatar';
import { Poster } from '@/ui/pictures/Poster';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

import { MY_LIST_TTL_MS, MyListCard, MyListPage } from './MyListPage';

const KINDS = {
  actors: { entityType: ENTITY_TYPE.PERSON, role: 'actor', icon: 'person-outline' },
  directors: { entityType: ENTITY_TYPE.PERSON, role: 'director', icon: 'videocam-outline' },
  studios: { entityType: ENTITY_TYPE.STUDIO, role: null, icon: 'business-outline' },
  networks: { entityType: ENTITY_TYPE.NETWORK, role: null, icon: 'play-circle-outline' },
} as const;

const PICTURE_SIZE = 52;

declare global {
  interface RouteParams {
    FollowedEntities: { kind?: keyof typeof KINDS; title?: string } | undefined;
  }
}

/** The actors, directors, studios or streaming services that the user follows. */
export function FollowedEntitiesScreen() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const params = useRouteParams('FollowedEntities');
  const kind = params?.kind && params.kind in KINDS ? params.kind : 'actors';
  const { entityType, role, icon } = KINDS[kind];
  const isPerson = entityType === ENTITY_TYPE.PERSON;
  const followed = useFocusLoad(() => listFollowedEntities({ entityType, role }), {
    tag: '[followedEntities] list failed:',
    key: kind,
    gate: { ttlMs: MY_LIST_TTL_MS, domains: ['follows'] },
    followsWrites: true,
    merge: (shown, loaded) => reconcileById(shown, loaded),
  });

  const openCompany = useAction(
    (row: FollowedEntity) => findCatalogEntityId({ entityType, tmdbId: row.tmdb_id }),
    {
      tag: '[followedEntities] catalog lookup failed:',
      keyOf: (row) => row.id,
      onSuccess(listId, row) {
        if (!navigation.isFocused()) return;
        if (listId) navigation.navigate('EntityDetail', { listId, sourceType: 'entity' });
        else showDialog(row.name || t('following.unavailable'), t('following.notInCatalog'));
      },
      onError: () => showDialog(t('common.error'), t('common.requestFailed')),
    },
  );

  function openPerson({ tmdb_id, name, image_path }: FollowedEntity) {
    navigation.navigate('PersonDetail', { personId: tmdb_id, name, profilePath: image_path });
  }

  const fallback = <Icon name={icon} size={18} color="primary" />;
  const pictureOf = ({ image_path }: FollowedEntity) =>
    isPerson ? (
      <Avatar uri={posterUrl(image_path, 'w185')} size={PICTURE_SIZE} fallback={fallback} />
    ) : (
      <Poster
        uri={posterUrl(image_path, 'w92')}
        width={PICTURE_SIZE}
        height={PICTURE_SIZE}
        contentFit="contain"
        fallback={fallback}
      />
    );

  return (
    <MyListPage
      title={params?.title ?? t(`following.${kind}.title`)}
      icon={icon}
      emptyText={t(`following.${kind}.empty`)}
      items={followed.data ?? []}
      load={followed}
      renderItem={(row) => (
        <MyListCard
          picture={pictureOf(row)}
          title={row.name || t('favorites.untitled')}
          busy={openCompany.busyKeys.includes(row.id)}
          onPress={() => (isPerson ? openPerson(row) : openCompany.run(row))}
        >
          <View style={styles.state}>
            {row.is_favorite && <Icon name="heart" size={12} color="danger" />}
            <Text variant="caption" color="gray">
              {t(row.is_favorite ? 'common.favorite' : 'following.following')}
            </Text>
          </View>
        </MyListCard>
      )}
    />
  );
}

const styles = StyleSheet.create({
  state: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
});
