import { useNavigation } from '@react-navigation/native';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useRouteParams } from '@/core/navigation';
import { useTranslation } from '@/i18n/useTranslation';
import { CardSkeletons, ListRow } from '@/lists/ListRow';
import { Chip } from '@/ui/controls/Chip';
import { List } from '@/ui/list/List';
import { Rail } from '@/ui/list/Rail';
import { Screen } from '@/ui/screen/Screen';
import { ScreenHeader } from '@/ui/screen/ScreenHeader';
import { EmptyState } from '@/ui/states/EmptyState';
import { ErrorState } from '@/ui/states/ErrorState';
import { spacing } from '@/ui/theme/theme';

import {
  collectionsCultureOf,
  type CultureFilter,
  getCollectionsCultureFilters,
  getOfficialHubLocalized,
} from './officialHubs';
import { useOfficialLists } from './useOfficialLists';

declare global {
  interface RouteParams {
    OfficialCategory: { hubKey?: string } | undefined;
  }
}

/** The official lists of one hub. */
export function OfficialCategoryScreen() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const hub = getOfficialHubLocalized(t, useRouteParams('OfficialCategory')?.hubKey);
  const { groups, isLoading, error, reload } = useOfficialLists();
  const [culture, setCulture] = useState<CultureFilter>('all');
  const hasCultures = hub?.key === 'collections';
  const rows = (hub ? groups[hub.key] : []).filter(
    (list) => !hasCultures || culture === 'all' || collectionsCultureOf(list) === culture,
  );

  function renderEmpty() {
    if (isLoading) return <CardSkeletons count={5} height={90} />;
    if (error) return <ErrorState color="danger" message={error} onRetry={reload} />;
    return <EmptyState message={t('officialHub.emptyCategory')} />;
  }

  return (
    <Screen>
      <ScreenHeader
        title={hub?.title ?? t('officialHub.fallbackTitle')}
        subtitle={hub?.description}
      />
      <List
        data={rows}
        contentContainerStyle={styles.rows}
        renderItem={({ item: list }) => (
          <ListRow
            list={list}
            onPress={() =>
              navigation.navigate('ListDetail', { listId: list.id, sourceType: 'official' })
            }
          />
        )}
        ListEmptyComponent={renderEmpty()}
        ListHeaderComponent={
          hasCultures && !isLoading ? (
            <View style={styles.chips}>
              <Rail
                role="radiogroup"
                aria-label={t('officialHub.collectionsFilterAria')}
                gap={spacing.sm}
                overhang={7}
              >
                {getCollectionsCultureFilters(t).map(({ key, label }) => (
                  <Chip
                    key={key}
                    accessibilityRole="radio"
                    label={label}
                    selected={key === culture}
                    onPress={() => setCulture(key)}
                  />
                ))}
              </Rail>
            </View>
          ) : null
        }
      />
    </Screen>
  );
}

const styles = StyleSheet.create({
  rows: { gap: 10 },
  chips: { marginHorizontal: -spacing.lg, marginVertical: spacing.xs },
});
