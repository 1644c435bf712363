import { useNavigation } from '@react-navigation/native';
import { Linking, StyleSheet, View } from 'react-native';

import { CATALOG_ARRANGE_OPTIONS, getCatalogArrangeOption } from '@/catalog/catalogArrange';
import {
  getEntityEmptyNote,
  getEntityMediaFilters,
  getEntityVariants,
} from '@/catalog/entityVariants';
import { entityTypeForCatalogKind } from '@/catalog/followedEntities';
import { posterUrl } from '@/catalog/images';
import { useRouteParams } from '@/core/navigation';
import { CatalogHero, HeroPagePlaceholder } from '@/explore/CatalogHero';
import { FollowButtons } from '@/explore/FollowButtons';
import { openCatalogTitle } from '@/explore/openCatalogTitle';
import { useCuratedList } from '@/explore/useCuratedLists';
import { useFollowState } from '@/explore/useFollowState';
import { useTranslation } from '@/i18n/useTranslation';
import type { ListRecord, ListSourceType } from '@/lists/service/records';
import type { PlanToggle } from '@/tracking/usePlanToggle';
import { ArrangeByButton } from '@/ui/arrange/ArrangeByButton';
import { ArrangeBySheet } from '@/ui/arrange/ArrangeBySheet';
import { Chip } from '@/ui/controls/Chip';
import { PlanButton } from '@/ui/controls/PlanButton';
import { PressableScale } from '@/ui/controls/PressableScale';
import { List } from '@/ui/list/List';
import { FrameImage } from '@/ui/pictures/FrameImage';
import { ImageBadge } from '@/ui/pictures/ImageBadge';
import { Poster } from '@/ui/pictures/Poster';
import { Screen } from '@/ui/screen/Screen';
import { EmptyState } from '@/ui/states/EmptyState';
import { ErrorState } from '@/ui/states/ErrorState';
import { Spinner } from '@/ui/states/Spinner';
import { useToast } from '@/ui/states/useToast';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

import { EntityName } from './EntityName';
import { type EntityTitles, useEntityTitles } from './useEntityTitles';

declare global {
  interface RouteParams {
    EntityDetail: { listId: string; sourceType?: ListSourceType };
  }
}

/** A streaming service, network or studio and the titles that it offers. */
export function EntityDetailScreen() {
  const { t } = useTranslation();
  const { listId, sourceType = 'entity' } = useRouteParams('EntityDetail');
  const { toast, showToast } = useToast();
  const entity = useCuratedList(listId, sourceType);
  const titles = useEntityTitles(listId, sourceType, showToast);

  if (!entity.data) {
    return (
      <HeroPagePlaceholder
        isLoading={entity.isLoading}
        failure={t('entityDetail.notFound')}
        onRetry={() => {
          void entity.reload();
          void titles.pages.reload();
        }}
      />
    );
  }
  return (
    <Screen edgeToEdge>
      <List
        data={titles.visible}
        numColumns={3}
        inset={0}
        keyExtractor={(item) => item.id}
        columnWrapperStyle={styles.line}
        pages={titles.pages}
        ListHeaderComponent={
          <>
            <Hero entity={entity.data} />
            <Filters titles={titles} />
          </>
        }
        ListEmptyComponent={
          titles.pages.isLoading ? (
            <Spinner style={styles.loading} />
          ) : titles.pages.error !== null ? (
            <ErrorState message={t('entityDetail.notFound')} onRetry={titles.pages.reload} />
          ) : (
            <EmptyState message={getEntityEmptyNote(t, titles)} />
          )
        }
        renderItem={({ item }) => <TitleCell item={item} plan={titles.plan} />}
      />
      <ArrangeBySheet {...titles.arrange.sheet} options={CATALOG_ARRANGE_OPTIONS} />
      {toast}
    </Screen>
  );
}

function Hero({ entity }: { entity: ListRecord }) {
  const { title, description, tmdbId, logoPath } = entity;
  const entityType = entityTypeForCatalogKind(entity.category);
  const follow = useFollowState(entityType, tmdbId, { name: title, imagePath: logoPath });
  const backdrop = posterUrl(entity.backdropPath, 'w1280');
  return (
    <CatalogHero picture={backdrop && <FrameImage source={backdrop} />} style={styles.hero}>
      <EntityName entity={entity} large />
      {!!description && (
        <Text color="rgba(255,255,255,0.78)" numberOfLines={3}>
          {description}
        </Text>
      )}
      {!!entityType && !!tmdbId && <FollowButtons follow={follow} texts="entityDetail" />}
    </CatalogHero>
  );
}

function Filters({ titles }: { titles: EntityTitles }) {
  const { t } = useTranslation();
  const { arrange } = titles;
  const option = getCatalogArrangeOption(arrange.key);
  return (
    <View style={styles.filters}>
      <View role="group" aria-label={t('entityDetail.aria.variant')} style={styles.chips}>
        {getEntityVariants(t).map(({ key, label }) => (
          <Chip
            key={key}
            label={label}
            height={34}
            selected={key === titles.variant}
            onPress={() => titles.setVariant(key)}
          />
        ))}
      </View>
      <View role="group" aria-label={t('entityDetail.aria.media')} style={styles.chips}>
        {getEntityMediaFilters(t).map(({ key, label }) => (
          <Chip
            key={key}
            label={label}
            variant="tinted"
            selected={key === titles.mediaFilter}
            onPress={() => titles.setMediaFilter(key)}
          />
        ))}
        {titles.variant === 'latest' && (
          <Chip
            icon="sparkles"
            label={t('entityDetail.newOnly')}
            selected={titles.newOnlyActive}
            onPress={titles.toggleNewOnly}
          />
        )}
      </View>
      {titles.visible.length > 0 && (
        <ArrangeByButton
          option={option}
          dir={option.value && arrange.dir}
          onPress={arrange.openSheet}
        />
      )}
    </View>
  );
}

function TitleCell({ item, plan }: { item: EntityTitles['visible'][number]; plan: PlanToggle }) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const { tmdbId, providerUrl } = item;

  function open() {
    if (!tmdbId && providerUrl) Linking.openURL(providerUrl).catch(() => {});
    else openCatalogTitle(navigation, item);
  }

  return (
    <View style={styles.cell}>
      <PressableScale accessibilityRole="link" hitSlop={0} onPress={open} style={styles.titled}>
        <Poster uri={posterUrl(item.posterPath, 'w342')} anyHost>
          {item.isNew && (
            <ImageBadge
              label={t('entityDetail.newBadge')}
              corner="top-start"
              inset={6}
              color="onPrimary"
              background="primary"
            />
          )}
        </Poster>
        <Text size={12} weight="700" numberOfLines={2}>
          {item.title}
        </Text>
      </PressableScale>
      {!!tmdbId && (
        <PlanButton
          added={plan.isTracked(item)}
          adding={plan.isToggling(item)}
          title={item.title}
          onPress={() => plan.toggle({ ...item, tmdbId })}
          style={styles.toggle}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  hero: { minHeight: 240 },
  filters: { gap: 10, padding: spacing.lg, paddingBottom: spacing.sm },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  loading: { paddingVertical: spacing.lg },
  line: { paddingHorizontal: spacing.lg - 5, marginBottom: 14 },
  cell: { width: `${100 / 3}%`, paddingHorizontal: 5 },
  titled: { gap: 6 },
  toggle: { position: 'absolute', top: 6, end: 11 },
});
