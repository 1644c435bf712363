import { StyleSheet, View } from 'react-native';

import { showCatalogFilterLabel } from '@/catalog/showCategories';
import { useTranslation } from '@/i18n/useTranslation';
import { ShowCatalogFilterTrigger } from '@/library/categories/ShowCatalogFilterTrigger';
import type { LibraryArrangement } from '@/library/useLibraryArrangement';
import { ArrangeByButton } from '@/ui/arrange/ArrangeByButton';
import { type ViewMode, ViewToggle } from '@/ui/controls/ViewToggle';
import { spacing } from '@/ui/theme/theme';

/** The button that narrows the library to a category; nothing while there is nothing to choose. */
export function CategoryRow({ arrangement }: { arrangement: LibraryArrangement }) {
  const { t } = useTranslation();
  const { filter, openCategorySheet } = arrangement;
  if (!filter.isOffered) return null;
  return (
    <ShowCatalogFilterTrigger
      label={showCatalogFilterLabel(t, filter.category)}
      onPress={openCategorySheet}
    />
  );
}

type Props = {
  arrangement: LibraryArrangement;
  layout: ViewMode;
  /** Undefined for a list that has no grid. */
  onLayout?: (layout: ViewMode) => void;
};

/** The category, order and layout controls of a list. */
export function ArrangeRow({ arrangement, layout, onLayout }: Props) {
  const { order, openArrangeSheet } = arrangement;
  return (
    <View style={styles.row}>
      <CategoryRow arrangement={arrangement} />
      <ArrangeByButton
        option={order.option}
        dir={order.dir}
        onPress={openArrangeSheet}
        style={styles.arrange}
      />
      {onLayout && (
        <View style={styles.layouts}>
          <ViewToggle value={layout} onChange={onLayout} />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.md },
  arrange: { maxWidth: '100%' },
  layouts: { marginStart: 'auto' },
});
