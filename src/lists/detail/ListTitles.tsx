/*
 * Lists the titles of one list as a three-column grid or as rows, with the caller's children
 * scrolling above them. The titles are sorted as a whole by the chosen key and direction, then cut
 * to the number revealed so far, and what is left over feeds the "load more" button. Arrangement
 * comes from useCatalogArrange, which also drives the sheet; view mode and paging are local state.
 * Each cell gets its handlers and tracking flags from useTitleActions.
 */
import { useNavigation } from '@react-navigation/native';
import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import {
  DEFAULT_CATALOG_ARRANGE_KEY,
  sortCatalogItems,
  useCatalogArrange,
} from '@/catalog/catalogArrange';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppWidth } from '@/platform/useAppWidth';
import { ArrangeBySheet } from '@/ui/arrange/ArrangeBySheet';
import { Button } from '@/ui/controls/Button';
import { MIN_TOUCH_SIZE } from '@/ui/controls/controlLayout';
import { PressableScale } from '@/ui/controls/PressableScale';
import { type ViewMode, ViewToggle } from '@/ui/controls/ViewToggle';
import { Icon } from '@/ui/Icon';
import { List } from '@/ui/list/List';
import { EmptyState } from '@/ui/states/EmptyState';
import { ErrorState } from '@/ui/states/ErrorState';
import type { ShowToast } from '@/ui/states/useToast';
import { Text } from '@/ui/Text';
import { spacing, withAlpha } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';

import { getCatalogArrangeOptionLocalized, getCatalogArrangeOptions } from './listLabels';
import { TitleGridCell, TitleListRow } from './TitleCells';
import type { ListDetail } from './useListDetail';
import { useTitleActions } from './useTitleActions';

/**
 * Fifteen fills five whole rows of three, so a partly revealed grid ends without a gap. Keep it a
 * multiple of COLUMNS.
 */
const STEP = 15;
const COLUMNS = 3;
const GAP = 10;

type Props = { detail: ListDetail; showToast: ShowToast; children: ReactNode };

/** A list's titles as a grid or as rows, 15 at a time, below the children. */
export function ListTitles({ detail, showToast, children }: Props) {
  const { list, items, error, reload } = detail;
  const { t } = useTranslation();
  const { colors } = useTheme();
  const navigation = useNavigation();
  // What is left of the app's width after both side margins and the gaps between columns, split
  // evenly. With a width of 390 and margins of 16, that is (390 - 32 - 20) / 3, about 112.7. The
  // cell uses it as a maximum, which stops one or two titles in the last row from stretching
  // across it.
  const cellWidth = (useAppWidth() - 2 * spacing.lg - (COLUMNS - 1) * GAP) / COLUMNS;
  const propsOf = useTitleActions(detail, showToast);
  const { key, dir, sheet, openSheet } = useCatalogArrange();
  // Mode and paging live here and not inside the list, which is remounted on a mode change, so the
  // number of revealed titles survives a switch between grid and rows.
  const [mode, setMode] = useState<ViewMode>('grid');
  const [paging, setPaging] = useState({ items, key, dir, count: STEP });
  // Goes back to the first 15 when the titles or their arrangement change. Setting state while
  // rendering makes React render again before anything is drawn, and the saved values then match,
  // which ends the loop. Titles are compared by identity, so useListDetail must return the same
  // array until its content changes; a new array on every render would never settle.
  if (paging.items !== items || paging.key !== key || paging.dir !== dir) {
    setPaging({ items, key, dir, count: STEP });
  }

  // Sorting comes before slicing, so the first page holds the first titles of the whole order, and
  // a rank is the place in that order, not in the stored one.
  const arranged = sortCatalogItems(items, key, dir);
  // With 40 titles it is 25, then 10 after one press, then -5 after the next, when the count has
  // passed the length; the button therefore tests for more than 0.
  const hiddenCount = arranged.length - paging.count;
  // Comparing with the first title is enough to find two media types. The grid shows type badges
  // just for a mixed list; an empty list is not mixed.
  const isMixed = items.some((item) => item.mediaType !== items[0]?.mediaType);
  const isGrid = mode === 'grid';
  // Both levels ask for pop, so navigation returns to an existing Main and ExploreHome instead of
  // stacking new copies on top of this list.
  const openExplore = () =>
    navigation.navigate(
      'Main',
      { screen: 'Explore', params: { screen: 'ExploreHome', pop: true } },
      { pop: true },
    );

  // The key on the mode remounts the list because a mounted React Native list can't change its
  // number of columns, and a column style is allowed just with several columns. When there are no
  // titles, an error is shown unless the record says the count is 0: such a list is known to be
  // empty, so the plain empty message is right even after a failure. An unknown count (null) shows
  // the error.
  return (
    <>
      <List
        key={mode}
        data={arranged.slice(0, paging.count)}
        numColumns={isGrid ? COLUMNS : 1}
        columnWrapperStyle={isGrid ? styles.columns : undefined}
        contentContainerStyle={styles.rows}
        renderItem={({ item, index }) =>
          isGrid ? (
            <TitleGridCell
              item={item}
              rank={index + 1}
              width={cellWidth}
              hasMediaBadge={isMixed}
              {...propsOf(item)}
            />
          ) : (
            <TitleListRow item={item} rank={index + 1} {...propsOf(item)} />
          )
        }
        ListHeaderComponent={
          <View style={styles.header}>
            {children}
            {items.length > 0 && (
              <Controls arrangeKey={key} onArrange={openSheet} mode={mode} onMode={setMode} />
            )}
          </View>
        }
        ListEmptyComponent={
          error && list?.itemCount !== 0 ? (
            <ErrorState message={error} onRetry={reload} style={styles.empty} />
          ) : (
            <EmptyState message={t('listDetail.empty')} style={styles.empty} />
          )
        }
        ListFooterComponent={
          <View style={styles.footer}>
            {hiddenCount > 0 && (
              <Button
                variant="secondary"
                pill
                label={t('listDetail.loadMore', { count: hiddenCount })}
                onPress={() => setPaging({ ...paging, count: paging.count + STEP })}
              />
            )}
            {list?.permissions.edit && (
              <Button
                variant="outline"
                pill
                haptic
                label={t('listDetail.addMovies')}
                onPress={openExplore}
                style={[styles.dashed, { borderColor: withAlpha(colors.gray, 0.5) }]}
              />
            )}
          </View>
        }
      />
      <ArrangeBySheet
        {...sheet}
        options={getCatalogArrangeOptions(t)}
        title={t('listDetail.sort.arrangeByTitle')}
      />
    </>
  );
}

type ControlsProps = {
  arrangeKey: string;
  onArrange: () => void;
  mode: ViewMode;
  onMode: (mode: ViewMode) => void;
};

/**
 * Shown by the caller just when there are titles to arrange. The default key reads as the "custom"
 * label here, while the sheet names that option through getCatalogArrangeOptions.
 */
function Controls({ arrangeKey, onArrange, mode, onMode }: ControlsProps) {
  const { t } = useTranslation();
  return (
    <View style={styles.controls}>
      <PressableScale
        accessibilityRole="button"
        hitSlop={0}
        onPress={onArrange}
        outerStyle={styles.sortPlace}
        style={styles.sort}
      >
        <Text color="gray">
          {`${t('listDetail.sort.sortBy')} `}
          <Text color="ink" weight="800">
            {arrangeKey === DEFAULT_CATALOG_ARRANGE_KEY
              ? t('listDetail.sort.custom')
              : getCatalogArrangeOptionLocalized(t, arrangeKey).label}
          </Text>
        </Text>
        <Icon name="chevron-down" size={14} color="gray" />
      </PressableScale>
      <ViewToggle
        value={mode}
        onChange={onMode}
        modes={['grid', 'list']}
        activeColor="primary"
        labelOf={(choice) => t(`listDetail.view.${choice}`)}
      />
    </View>
  );
}

/**
 * The negative vertical margin on the controls takes back part of the header's gap, because the
 * sort button's minimum touch height already adds empty space around its text.
 */
const styles = StyleSheet.create({
  rows: { gap: spacing.md },
  columns: { gap: GAP },
  header: { gap: spacing.md, paddingTop: spacing.xs },
  controls: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    marginVertical: -spacing.xs,
  },
  sortPlace: { marginEnd: 'auto' },
  sort: { minHeight: MIN_TOUCH_SIZE, flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  empty: { paddingTop: 40, paddingBottom: spacing.lg },
  footer: { gap: spacing.md, paddingTop: spacing.xs },
  dashed: { borderStyle: 'dashed', borderWidth: 1.5 },
});
