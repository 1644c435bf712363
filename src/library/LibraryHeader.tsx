import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, Text, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import type { IconName } from '@/ui/iconName';
import { SCALE } from '@/ui/motion';
import { PressableScale } from '@/ui/PressableScale';
import { spacing, type ThemePalette, typography } from '@/ui/theme';
import { useTheme } from '@/ui/ThemeProvider';
import { useStyles } from '@/ui/useStyles';

import type { SegmentControls } from './segments/useSegmentControls';

/** The screen's title and the buttons for search and filters. */
export function LibraryHeader({ controls }: { controls: SegmentControls }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  const { isSearchOpen, isFilterOpen, isFiltered } = controls;
  return (
    <View style={styles.header}>
      <Text style={styles.title} accessibilityRole="header">
        {t('watchlist.pageTitle.shows')}
      </Text>
      <HeaderButton
        icon="search-outline"
        label={t(isSearchOpen ? 'watchlist.header.closeSearch' : 'watchlist.header.searchShows')}
        isOpen={isSearchOpen}
        onPress={controls.toggleSearch}
      />
      <HeaderButton
        icon="funnel-outline"
        label={t('watchlist.header.filterShows')}
        isOpen={isFilterOpen}
        isLit={isFiltered}
        onPress={controls.toggleFilters}
      />
      <View aria-hidden style={styles.button}>
        <Ionicons name="ellipsis-horizontal" size={18} color={colors.gray} />
      </View>
    </View>
  );
}

type ButtonProps = {
  icon: IconName;
  label: string;
  isOpen: boolean;
  /** Stands out while closed too. */
  isLit?: boolean;
  onPress: () => void;
};

function HeaderButton({ icon, label, isOpen, isLit = false, onPress }: ButtonProps) {
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  return (
    <PressableScale
      onPress={onPress}
      scaleTo={SCALE.pressIcon}
      accessibilityRole="button"
      accessibilityLabel={label}
      accessibilityState={{ expanded: isOpen }}
      style={styles.button}
    >
      <Ionicons name={icon} size={18} color={isOpen || isLit ? colors.primary : colors.ink} />
    </PressableScale>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    header: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.sm,
      paddingHorizontal: spacing.lg,
      paddingBottom: spacing.sm,
    },
    title: { ...typography.title, flex: 1, fontSize: 26, color: colors.ink },
    button: {
      width: 36,
      height: 36,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: 18,
      backgroundColor: colors.card,
    },
  });
