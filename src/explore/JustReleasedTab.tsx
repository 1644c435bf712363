import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { relativeDateLabel } from '@/catalog/englishDateLabels';
import { posterUrl } from '@/catalog/images';
import type { TmdbSearchResult } from '@/catalog/tmdbRecords';
import type { AppNavigation } from '@/core/navigation';
import { useLoad } from '@/core/useLoad';
import { EmptyState } from '@/ui/EmptyState';
import { List } from '@/ui/List';
import { Poster } from '@/ui/Poster';
import { PressableScale } from '@/ui/PressableScale';
import { ShowRowSkeleton } from '@/ui/skeleton/ShowRowSkeleton';
import { SkeletonStack } from '@/ui/skeleton/SkeletonStack';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme';

import { getJustReleased, type PremiereItem, type PremiereSource } from './justReleased';

// The texts of this tab are the same in every language.
const SOURCES = {
  anime: {
    source: 'anime_premieres',
    caption: 'Anime that started (EP1 / ALL) in the last 30 days.',
    empty: 'No new anime premieres in the last 30 days.',
  },
  kdrama: {
    source: 'kdrama_premieres',
    caption: 'K-Dramas that started (EP1) in the last 30 days.',
    empty: 'No new K-Drama premieres in the last 30 days.',
  },
  all: {
    source: 'tv_premieres',
    caption: 'Series that premiered in the last 30 days.',
    empty: 'No new series premiered in the last 30 days.',
  },
} as const satisfies Record<string, { source: PremiereSource; caption: string; empty: string }>;

const FAILED = "Couldn't load new premieres. Pull down to try again.";

type Props = {
  navigation: AppNavigation;
  category?: keyof typeof SOURCES;
};

/** Results cached while the tab is open, so that returning to a category needs no request. */
type PremiereCache = Map<PremiereSource, PremiereItem[]>;

/** The series that began in the last 30 days. */
export function JustReleasedTab({ navigation, category = 'all' }: Props) {
  const [cache] = useState<PremiereCache>(() => new Map());
  // Each category has a list of its own.
  return <Premieres key={category} navigation={navigation} category={category} cache={cache} />;
}

function Premieres({ navigation, category, cache }: Required<Props> & { cache: PremiereCache }) {
  const { source, caption, empty } = SOURCES[category];
  const { items, isLoading, hasFailed, reload } = usePremieres(source, cache);

  if (isLoading && !items.length) {
    return (
      <SkeletonStack
        count={7}
        gap={0}
        style={styles.content}
        renderItem={() => <ShowRowSkeleton />}
      />
    );
  }
  return (
    <List
      data={items}
      numColumns={3}
      keyExtractor={(item) => String(item.tmdb_id)}
      contentContainerStyle={styles.list}
      columnWrapperStyle={styles.line}
      refreshing={isLoading}
      onRefresh={reload}
      ListHeaderComponent={
        items.length ? (
          <Text variant="caption" size={12} color="gray" style={styles.caption}>
            {caption}
          </Text>
        ) : null
      }
      ListEmptyComponent={<EmptyState message={hasFailed ? FAILED : empty} />}
      renderItem={({ item }) => (
        <PremiereCard
          item={item}
          onPress={() => navigation.navigate('ShowDetail', { result: asSearchResult(item) })}
        />
      )}
    />
  );
}

function usePremieres(source: PremiereSource, cache: PremiereCache) {
  const {
    data: items,
    error,
    isLoading,
    isRefreshing,
    refresh,
  } = useLoad(
    async ({ isRefresh }) => {
      const premieres = (!isRefresh && cache.get(source)) || (await getJustReleased(source));
      cache.set(source, premieres);
      return premieres;
    },
    { tag: '[JustReleasedTab] load failed:', key: source, initial: cache.get(source) ?? [] },
  );
  const isBusy = isRefreshing || (isLoading && !cache.has(source));
  return { items, isLoading: isBusy, hasFailed: error !== null, reload: refresh };
}

function asSearchResult({
  tmdb_id: id,
  name,
  poster_path,
  first_air_date,
}: PremiereItem): TmdbSearchResult {
  return { id, name, title: name, media_type: 'tv', poster_path, first_air_date };
}

type CardProps = { item: PremiereItem; onPress: () => void };

function PremiereCard({ item, onPress }: CardProps) {
  const meta = [relativeDateLabel(item.premiere_date), item.network].filter(Boolean).join(' · ');
  return (
    <View style={styles.cell}>
      <PressableScale onPress={onPress} hitSlop={0} accessibilityRole="button">
        <Poster
          uri={posterUrl(item.poster_path)}
          recyclingKey={String(item.tmdb_id)}
          fallback={null}
        />
        <Text variant="caption" size={12} align="center" style={styles.name} numberOfLines={2}>
          {item.name}
        </Text>
        <Text
          variant="caption"
          size={11}
          color="gray"
          align="center"
          style={styles.meta}
          numberOfLines={1}
        >
          {meta || 'New'}
        </Text>
      </PressableScale>
    </View>
  );
}

const styles = StyleSheet.create({
  content: { flexGrow: 1, padding: spacing.lg },
  list: { paddingTop: spacing.lg },
  line: { marginHorizontal: -5, marginBottom: 14 },
  caption: { alignSelf: 'flex-start', marginBottom: spacing.md },
  cell: { width: `${100 / 3}%`, paddingHorizontal: 5 },
  name: { marginTop: 6 },
  meta: { marginTop: 2 },
});
