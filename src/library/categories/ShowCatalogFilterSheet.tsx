/*
 * Lists the offered categories and marks the current one. The parent owns both the selection and
 * the visibility, so a press only reports back through the callbacks.
 */
import { StyleSheet, View } from 'react-native';

import { isShowCatalogFilterKey, type ShowCatalogFilterKey } from '@/catalog/showCategories';
import { useTranslation } from '@/i18n/useTranslation';
import { OptionRow } from '@/ui/controls/OptionRow';
import { BottomSheet } from '@/ui/sheet/BottomSheet';
import { SheetHeader } from '@/ui/sheet/SheetHeader';
import { spacing } from '@/ui/theme/theme';

import type { ShowCatalogFilterOption } from './visibleCategories';

type Props = {
  visible: boolean;
  options: ShowCatalogFilterOption[];
  activeCategory: string;
  onSelect: (key: ShowCatalogFilterKey) => void;
  onClose: () => void;
};

/** Where the member narrows the library to one category; every choice closes it. */
export function ShowCatalogFilterSheet({
  visible,
  options,
  activeCategory,
  onSelect,
  onClose,
}: Props) {
  const { t } = useTranslation();
  // The prop is a plain string, so a value that is not a filter key marks the "all" row instead of
  // leaving the list without a selection.
  const current = isShowCatalogFilterKey(activeCategory) ? activeCategory : 'all';
  const title = t('watchlist.catalogFilter.title');

  return (
    <BottomSheet visible={visible} label={title} onClose={onClose}>
      <SheetHeader title={title} />
      <View style={styles.options}>
        {options.map(({ key, labelKey }) => (
          <OptionRow
            key={key}
            label={t(`watchlist.catalogFilter.${labelKey}`)}
            selected={key === current}
            onPress={() => {
              // The choice is reported before the sheet is told to close. A press on the row
              // already selected does both as well.
              onSelect(key);
              onClose();
            }}
          />
        ))}
      </View>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({ options: { paddingHorizontal: spacing.md, gap: 2 } });
