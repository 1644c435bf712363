import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, Text, View } from 'react-native';

import { isShowCatalogFilterKey, type ShowCatalogFilterKey } from '@/catalog/showCategories';
import { useTranslation } from '@/i18n/useTranslation';
import type { ShowCatalogFilterOption } from '@/tracking/displayPreferences';
import { PressableScale } from '@/ui/PressableScale';
import { BottomSheet } from '@/ui/sheet/BottomSheet';
import { SheetHeader } from '@/ui/sheet/SheetHeader';
import { radius, spacing, type ThemePalette, typography } from '@/ui/theme';
import { useTheme } from '@/ui/ThemeProvider';
import { useStyles } from '@/ui/useStyles';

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
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  const current = isShowCatalogFilterKey(activeCategory) ? activeCategory : 'all';
  const title = t('watchlist.catalogFilter.title');

  return (
    <BottomSheet visible={visible} label={title} onClose={onClose}>
      <SheetHeader title={title} />
      <View style={styles.options}>
        {options.map(({ key, labelKey }) => {
          const active = key === current;
          return (
            <PressableScale
              key={key}
              onPress={() => {
                onSelect(key);
                onClose();
              }}
              hitSlop={0}
              accessibilityRole="button"
              accessibilityState={{ selected: active }}
              style={[styles.option, active && styles.activeOption]}
            >
              <Text style={[styles.label, active && styles.activeLabel]}>
                {t(`watchlist.catalogFilter.${labelKey}`)}
              </Text>
              {active && <Ionicons name="checkmark" size={20} color={colors.primary} />}
            </PressableScale>
          );
        })}
      </View>
    </BottomSheet>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    options: { paddingHorizontal: spacing.md, gap: 2 },
    option: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'space-between',
      minHeight: 50,
      paddingHorizontal: spacing.md,
      borderWidth: 1,
      borderColor: 'transparent',
      borderRadius: radius.md,
    },
    activeOption: { borderColor: colors.border, backgroundColor: colors.card },
    label: { ...typography.body, fontSize: 15, color: colors.ink },
    activeLabel: { fontWeight: '700', color: colors.primary },
  });
