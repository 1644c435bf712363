import { useNavigation } from '@react-navigation/native';
import { StyleSheet, View } from 'react-native';

import { posterUrl } from '@/catalog/images';
import { unwrap } from '@/core/backend/result';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { useRouteParams } from '@/core/navigation';
import { yearOf } from '@/core/values/calendarDay';
import { CatalogHero, HeroPagePlaceholder } from '@/explore/CatalogHero';
import { openCatalogTitle } from '@/explore/openCatalogTitle';
import { CURATED_GATE, useCuratedList } from '@/explore/useCuratedLists';
import { CHEVRON_FORWARD } from '@/i18n/directionIcons';
import { useTranslation } from '@/i18n/useTranslation';
import { getListItems } from '@/lists/service/listService';
import type { ListItemRecord, ListRecord, ListSourceType } from '@/lists/service/records';
import { useAppWidth } from '@/platform/useAppWidth';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Icon } from '@/ui/Icon';
import { List } from '@/ui/list/List';
import { reconcileById } from '@/ui/list/reconcileById';
import { FrameImage } from '@/ui/pictures/FrameImage';
import { Poster } from '@/ui/pictures/Poster';
import { Screen } from '@/ui/screen/Screen';
import { EmptyState } from '@/ui/states/EmptyState';
import { ErrorState } from '@/ui/states/ErrorState';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

declare global {
  interface RouteParams {
    CollectionDetail: { listId: string; sourceType?: ListSourceType };
  }
}

const NUMBER_SIZE = 26;
const POSTER_WIDTH = 46;
const LOADING = { paddingVertical: spacing.lg };

/** A collection's films, numbered in release order. */
export function CollectionDetailScreen() {
  const { t } = useTranslation();
  const { listId, sourceType = 'collection' } = useRouteParams('CollectionDetail');
  const list = useCuratedList(listId, sourceType);
  const films = useFocusLoad(async () => unwrap(await getListItems(listId, { sourceType })), {
    tag: '[CollectionDetail] films load failed:',
    key: [listId, sourceType],
    initial: [],
    gate: CURATED_GATE,
    merge: (shown, loaded) => reconcileById(shown, loaded),
  });

  if (!list.data) {
    return (
      <HeroPagePlaceholder
        isLoading={list.isLoading}
        failure={t('collections.notFound')}
        onRetry={() => {
          void list.reload();
          void films.reload();
        }}
      />
    );
  }
  return (
    <Screen edgeToEdge>
      <List
        data={films.data}
        inset={0}
        keyExtractor={(film) => film.id}
        ListHeaderComponent={<Hero collection={list.data} />}
        ListEmptyComponent={
          films.isLoading ? (
            <Spinner style={LOADING} />
          ) : films.error !== null ? (
            <ErrorState message={t('collections.notFound')} onRetry={films.reload} />
          ) : (
            <EmptyState message={t('collections.noFilms')} />
          )
        }
        ItemSeparatorComponent={ItemSeparator}
        renderItem={({ item, index }) => <FilmRow film={item} number={index + 1} />}
      />
    </Screen>
  );
}

function Hero({ collection }: { collection: ListRecord }) {
  const { t } = useTranslation();
  const minHeight = useAppWidth() / 1.5;
  const backdrop = posterUrl(collection.backdropPath, 'w1280');
  const count = collection.itemCount ?? 0;
  return (
    <CatalogHero picture={backdrop && <FrameImage source={backdrop} />} style={{ minHeight }}>
      <Text variant="title" size={26} heading={1}>
        {collection.title}
      </Text>
      {!!collection.description && (
        <Text color="rgba(255,255,255,0.78)" numberOfLines={3}>
          {collection.description}
        </Text>
      )}
      <Text variant="caption" size={12.5} color="primary">
        {`${count} ${t('collections.film', { count })} · ${t('collections.watchInOrder')}`}
      </Text>
    </CatalogHero>
  );
}

function FilmRow({ film, number }: { film: ListItemRecord; number: number }) {
  const styles = useStyles(getStyles);
  const navigation = useNavigation();
  const year = yearOf(film.releaseDate);
  return (
    <PressableScale
      accessibilityRole="link"
      hitSlop={0}
      onPress={() => openCatalogTitle(navigation, film)}
      style={styles.row}
    >
      <View style={styles.number}>
        <Text size={12} weight="800" color="primary">
          {number}
        </Text>
      </View>
      <Poster uri={posterUrl(film.posterPath, 'w154')} width={POSTER_WIDTH} />
      <View style={styles.texts}>
        <Text size={14.5} weight="700" numberOfLines={2}>
          {film.title}
        </Text>
        {!!year && (
          <Text variant="caption" color="gray">
            {year}
          </Text>
        )}
      </View>
      <Icon name={CHEVRON_FORWARD} size={18} color="gray" />
    </PressableScale>
  );
}

function ItemSeparator() {
  return <View style={useStyles(getStyles).separator} />;
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    row: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.md,
      paddingHorizontal: spacing.lg,
      paddingVertical: 10,
    },
    number: {
      width: NUMBER_SIZE,
      height: NUMBER_SIZE,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: NUMBER_SIZE / 2,
      backgroundColor: colors.cardAlt,
    },
    texts: { flex: 1, gap: 2 },
    separator: {
      height: 1,
      marginStart: spacing.lg + NUMBER_SIZE + POSTER_WIDTH + 2 * spacing.md,
      backgroundColor: colors.border,
    },
  });
