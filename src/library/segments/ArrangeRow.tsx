import { StyleSheet, View } from 'react-native';

import { showCatalogFilterLabel } from '@/catalog/showCategories';
import { useTranslation } from '@/i18n/useTranslation';
import { ShowCatalogFilterTrigger } from '@/library/categories/ShowCatalogFilterTrigger';
import type { LibraryArrangement } from '@/library/useLibraryArrangement';
import { ArrangeByButton } from '@/ui/arrange/ArrangeByButton';
import { IconButton } from '@/ui/IconButton';
import type { IconName } from '@/ui/iconName';
import { spacing } from '@/ui/theme';

import type { ListLayout } from './useSegmentControls';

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
  layout: ListLayout;
  /** Undefined for a list that has no grid. */
  onLayout?: (layout: ListLayout) => void;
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
          <LayoutButton layout="list" icon="list" size={19} active={layout} onPress={onLayout} />
          <LayoutButton
            layout="grid"
            icon="grid-outline"
            size={17}
            active={layout}
            onPress={onLayout}
          />
        </View>
      )}
    </View>
  );
}

type ButtonProps = {
  layout: ListLayout;
  icon: IconName;
  size: number;
  active: ListLayout;
  onPress: (layout: ListLayout) => void;
};

function LayoutButton({ layout, icon, size, active, onPress }: ButtonProps) {
  const { t } = useTranslation();
  const isActive = layout === active;
  return (
    <IconButton
      icon={icon}
      label={t(`watchlist.view.${layout}`)}
      size={32}
      iconSize={size}
      color={isActive ? 'ink' : 'gray'}
      accessibilityState={{ selected: isActive }}
      onPress={() => onPress(layout)}
    />
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.md },
  arrange: { maxWidth: 220 },
  layouts: { flexDirection: 'row', gap: 2, marginStart: 'auto' },
});
