import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, View } from 'react-native';

import { showCatalogFilterLabel } from '@/catalog/showCategories';
import { useTranslation } from '@/i18n/useTranslation';
import { ArrangeByButton } from '@/library/arrange/ArrangeByButton';
import { ShowCatalogFilterTrigger } from '@/library/categories/ShowCatalogFilterTrigger';
import type { LibraryArrangement } from '@/library/useLibraryArrangement';
import type { IconName } from '@/ui/iconName';
import { SCALE } from '@/ui/motion';
import { PressableScale } from '@/ui/PressableScale';
import { spacing } from '@/ui/theme';
import { useTheme } from '@/ui/ThemeProvider';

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

/** What is shown in a list, and how. */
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
  const { colors } = useTheme();
  const isActive = layout === active;
  return (
    <PressableScale
      onPress={() => onPress(layout)}
      scaleTo={SCALE.pressIcon}
      accessibilityRole="button"
      accessibilityLabel={t(`watchlist.view.${layout}`)}
      accessibilityState={{ selected: isActive }}
      style={styles.layout}
    >
      <Ionicons name={icon} size={size} color={isActive ? colors.ink : colors.gray} />
    </PressableScale>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.md },
  arrange: { maxWidth: 220 },
  layouts: { flexDirection: 'row', gap: spacing.xs, marginStart: 'auto' },
  layout: { width: 30, height: 32, alignItems: 'center', justifyContent: 'center' },
});
