import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { ARROW_BACK } from '@/i18n/directionIcons';
import { useTranslation } from '@/i18n/useTranslation';
import { closeKeyboardOnDrag } from '@/platform/closeKeyboardOnDrag';
import { usePlanToggle } from '@/tracking/usePlanToggle';
import { IconButton } from '@/ui/controls/IconButton';
import { PressableScale } from '@/ui/controls/PressableScale';
import { SearchField } from '@/ui/controls/SearchField';
import { SegmentedBar } from '@/ui/controls/SegmentedBar';
import { Icon } from '@/ui/Icon';
import { ScrollPage } from '@/ui/list/List';
import { CrossFade } from '@/ui/motion/CrossFade';
import { useBottomInset } from '@/ui/screen/insets';
import { Screen } from '@/ui/screen/Screen';
import { ScreenHeader } from '@/ui/screen/ScreenHeader';
import { useToast } from '@/ui/states/useToast';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

import { BrowseContent } from './browse/BrowseContent';
import { useBrowseLists } from './browse/useBrowseLists';
import { summarizeAdvancedFilters } from './ratings/advancedFilters';
import { AdvancedResults, useRatingsBrowse } from './ratings/AdvancedResults';
import { AdvancedSearchSheet } from './ratings/AdvancedSearchSheet';
import { getSearchTabOptions } from './search/globalSearch';
import { SearchResultsSkeleton, SearchResultsView } from './search/SearchResultsView';
import { useSearch } from './search/useSearch';
import { useOpenResult } from './useOpenResult';

/** Searches everything while the search box has text, and offers things to browse while it has none. */
export function ExploreScreen() {
  const { t } = useTranslation();
  const { toast, showToast } = useToast();
  const search = useSearch();
  const plan = usePlanToggle(
    (outcome, title) => {
      if (outcome === 'alreadyInLibrary') {
        showToast(t('listDetail.planToWatch.alreadyInLibrary', { title }));
      }
    },
    { perTitle: true },
  );
  const opener = useOpenResult();
  const lists = useBrowseLists();
  const ratings = useRatingsBrowse();
  const [isSheetOpen, setSheetOpen] = useState(false);
  const paddingBottom = useBottomInset(spacing.xl);
  const mode = search.query.trim() ? 'search' : ratings.isApplied ? 'ratings' : 'browse';

  return (
    <Screen>
      <ScreenHeader large title={t('explore.title')} style={styles.header} />
      <View style={styles.controls}>
        <SearchField
          value={search.query}
          onChangeText={search.setQuery}
          placeholder={t('explore.searchPlaceholder')}
          clearLabel={t('explore.clearSearch')}
          autoCapitalize="none"
          submitBehavior="submit"
          leading={
            ratings.isApplied && (
              <IconButton
                icon={ARROW_BACK}
                label={t('explore.backToSearch')}
                size={18}
                iconSize={18}
                onPress={ratings.reset}
              />
            )
          }
        />
        {mode === 'search' && (
          <SegmentedBar
            variant="underline"
            scrolls
            style={styles.tabs}
            height={42}
            label={t('explore.categoryTabsAria')}
            segments={getSearchTabOptions(t)}
            value={search.tab}
            onChange={search.setTab}
            labelStyle={styles.tabLabel}
          />
        )}
        <PressableScale
          accessibilityRole="button"
          accessibilityLabel={t('explore.advanced.button')}
          hitSlop={0}
          onPress={() => setSheetOpen(true)}
          style={styles.advanced}
        >
          <Icon name="options-outline" size={17} color="primary" />
          <Text weight="700">{t('explore.advanced.button')}</Text>
          <Text variant="caption" color="gray" align="end" numberOfLines={1} style={styles.fill}>
            {summarizeAdvancedFilters(ratings.filters)}
          </Text>
        </PressableScale>
      </View>
      <ScrollPage
        // Each mode starts at its top.
        key={mode}
        tab="Explore"
        {...closeKeyboardOnDrag}
        contentContainerStyle={[styles.content, { paddingBottom }]}
      >
        {mode === 'search' && (
          <CrossFade loading={search.isLoading} skeleton={<SearchResultsSkeleton />}>
            <SearchResultsView {...{ search, plan, opener }} />
          </CrossFade>
        )}
        {mode === 'ratings' && (
          <AdvancedResults browse={ratings} plan={plan} onOpen={opener.openItem} />
        )}
        {mode === 'browse' && <BrowseContent lists={lists} opener={opener} />}
      </ScrollPage>
      <AdvancedSearchSheet
        visible={isSheetOpen}
        initialFilters={ratings.filters}
        onApply={(filters) => {
          ratings.apply(filters);
          setSheetOpen(false);
        }}
        onReset={ratings.reset}
        onClose={() => setSheetOpen(false)}
      />
      {toast}
    </Screen>
  );
}

const styles = StyleSheet.create({
  header: { paddingTop: 6 },
  controls: { paddingHorizontal: spacing.lg },
  tabs: { marginHorizontal: -spacing.lg },
  tabLabel: { paddingHorizontal: 3 },
  advanced: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, minHeight: 44 },
  fill: { flex: 1 },
  content: { paddingTop: spacing.xs },
});
