import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { filterByShowCategory, type ShowCategory } from '@/catalog/showCategories';
import { titleKey } from '@/catalog/titleKey';
import type { AppNavigation } from '@/core/navigation';
import { useAction } from '@/core/writing/useAction';
import { translateToEnglish } from '@/i18n/i18n';
import { HIDDEN_LAYER } from '@/platform/accessibilityProps';
import { refreshTrackedKeys, useTrackedKeys } from '@/tracking/trackedTitles';
import { type ViewMode, ViewToggle } from '@/ui/controls/ViewToggle';
import { List } from '@/ui/list/List';
import { CrossFade } from '@/ui/motion/CrossFade';
import { animateListChange } from '@/ui/motion/motion';
import { StaggerItem } from '@/ui/motion/StaggerItem';
import { useStaggerSeen } from '@/ui/motion/useStaggerEntrance';
import { ShowRowSkeleton } from '@/ui/skeleton/ShowRowSkeleton';
import { SkeletonStack } from '@/ui/skeleton/SkeletonStack';
import { EmptyState } from '@/ui/states/EmptyState';
import { ErrorState } from '@/ui/states/ErrorState';
import { useToast } from '@/ui/states/useToast';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

import { PremiereGridCard, PremiereRow } from './PremiereCards';
import { addPremiereToWatchlist, type PremiereItem, type PremiereSourceKey } from './premieres';
import { usePremieres } from './usePremieres';

// The texts of this tab are the same in every language.
const TEXTS = {
  anime_premieres: {
    caption: 'Anime that started (EP1 / ALL) in the last 30 days.',
    empty: 'No new anime premieres in the last 30 days.',
  },
  kdrama_premieres: {
    caption: 'K-Dramas that started (EP1) in the last 30 days.',
    empty: 'No new K-Drama premieres in the last 30 days.',
  },
  tv_premieres: {
    caption: 'Series that premiered in the last 30 days.',
    empty: 'No new series premiered in the last 30 days.',
  },
};
const EMPTY_CATEGORY = 'No premieres in this category right now.';
const LOAD_FAILED = "Couldn't load new premieres. Pull down to try again.";
const ADD_FAILED = 'Could not add this show. Try again.';

type Category = ShowCategory | 'all';

function premiereSourceKey(category: Category): PremiereSourceKey {
  return category === 'anime' || category === 'kdrama' ? `${category}_premieres` : 'tv_premieres';
}

type Props = { navigation: AppNavigation; category?: Category };

/** The series that began in the last 30 days. Every source's panel stays mounted. */
export function JustReleasedTab({ navigation, category = 'all' }: Props) {
  const { toast, showToast } = useToast();
  const [lastAddedId, setLastAddedId] = useState<number>();
  const trackedKeys = useTrackedKeys();
  const add = useAction(
    (item: PremiereItem) => {
      setLastAddedId(item.id);
      return addPremiereToWatchlist(item);
    },
    {
      onSuccess({ ok, duplicate }, item) {
        if (!ok) return showToast(ADD_FAILED);
        animateListChange();
        const outcome = duplicate ? 'alreadyInLibrary' : 'added';
        showToast(translateToEnglish(`listDetail.planToWatch.${outcome}`, { title: item.title }));
      },
    },
  );

  function open({ id, title, poster_path, first_air_date }: PremiereItem) {
    navigation.navigate('ShowDetail', {
      result: { id, name: title, title, media_type: 'tv', poster_path, first_air_date },
    });
  }

  return (
    <View style={styles.fill}>
      {(['anime_premieres', 'kdrama_premieres', 'tv_premieres'] as const).map((source) => (
        <PremiereSourcePanel
          key={source}
          source={source}
          category={source === 'tv_premieres' && category === 'tv' ? category : 'all'}
          isVisible={source === premiereSourceKey(category)}
          addingId={add.isBusy ? lastAddedId : undefined}
          trackedKeys={trackedKeys}
          onAdd={add.run}
          onOpen={open}
        />
      ))}
      {toast}
    </View>
  );
}

type PanelProps = {
  source: PremiereSourceKey;
  /** Narrows the source's rows. */
  category: Category;
  isVisible: boolean;
  addingId: number | undefined;
  trackedKeys: ReadonlySet<string>;
  onAdd: (item: PremiereItem) => void;
  onOpen: (item: PremiereItem) => void;
};

function PremiereSourcePanel(props: PanelProps) {
  const { source, category, isVisible, addingId, trackedKeys, onAdd, onOpen } = props;
  const premieres = usePremieres(source, isVisible);
  const [view, setView] = useState<ViewMode>('grid');
  const seen = useStaggerSeen();
  const [wasVisible, setWasVisible] = useState(isVisible);
  if (isVisible && !wasVisible) setWasVisible(true);
  if (!wasVisible) return null;

  const items = filterByShowCategory(premieres.items, category);
  const { caption, empty } = TEXTS[source];
  const emptyText = category === 'all' ? empty : EMPTY_CATEGORY;
  const isGrid = view === 'grid';
  const Card = isGrid ? PremiereGridCard : PremiereRow;
  return (
    <View aria-hidden={!isVisible} style={[StyleSheet.absoluteFill, !isVisible && HIDDEN_LAYER]}>
      <CrossFade
        loading={(premieres.isLoading || premieres.isRefreshing) && items.length === 0}
        style={styles.fill}
        skeleton={
          <SkeletonStack
            count={7}
            gap={0}
            style={styles.skeleton}
            renderItem={() => <ShowRowSkeleton />}
          />
        }
      >
        <List
          key={view}
          data={items}
          numColumns={isGrid ? 3 : 1}
          keyExtractor={(item) => String(item.id)}
          columnWrapperStyle={isGrid ? styles.line : undefined}
          refreshing={premieres.isRefreshing}
          onRefresh={() => {
            refreshTrackedKeys();
            void premieres.refresh();
          }}
          ListHeaderComponent={
            items.length > 0 ? (
              <View style={styles.header}>
                <Text variant="caption" size={12} color="gray" latin style={styles.fill}>
                  {caption}
                </Text>
                <ViewToggle value={view} onChange={setView} />
              </View>
            ) : null
          }
          ListEmptyComponent={
            premieres.data ? (
              <EmptyState message={emptyText} />
            ) : (
              <ErrorState message={LOAD_FAILED} onRetry={premieres.reload} />
            )
          }
          renderItem={({ item, index }) => (
            <StaggerItem id={item.id} index={index} seen={seen} style={isGrid && styles.cell}>
              <Card
                item={item}
                isTracked={trackedKeys.has(titleKey('tv', item.id))}
                isAdding={item.id === addingId}
                onAdd={() => onAdd(item)}
                onOpen={() => onOpen(item)}
              />
            </StaggerItem>
          )}
        />
      </CrossFade>
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  skeleton: { padding: spacing.lg },
  header: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, marginVertical: 6 },
  line: { marginHorizontal: -5, marginBottom: 14 },
  cell: { width: `${100 / 3}%`, paddingHorizontal: 5 },
});
